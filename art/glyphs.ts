/** How a glyph looks: colours by their names in tokens.css; the tone lies inside the lines of a duotone glyph */
export type Style = { set: 'duotone' | 'fill' | 'bold'; line: string; tone?: string; strength?: number }

export const styles = {
  thing: { set: 'duotone', line: 'blue', tone: 'brand', strength: 0.3 },
  tool: { set: 'duotone', line: 'ink-2', tone: 'ink-3', strength: 0.35 },
  warning: { set: 'duotone', line: 'orange', tone: 'orange', strength: 0.2 },
  selected: { set: 'fill', line: 'blue' },
  /** arrows, plus, tick, cross, search, bell */
  sign: { set: 'bold', line: 'ink' },
} satisfies Record<string, Style>

export type Glyph = [phosphorName: string, style: keyof typeof styles, size: number]

/** The pictures that are a Phosphor glyph: /static/NAME.png → glyph, style, size in px */
export const glyphs: Record<string, Glyph> = {
  'images/tab-1': ['house', 'tool', 30],
  'images/tab-1.1': ['house', 'selected', 30],
  'images/bmicon': ['clipboard-text', 'tool', 30],
  'images/bmicona': ['clipboard-text', 'selected', 30],
  'AI/aiIcon': ['chat-circle-dots', 'tool', 30],
  'AI/aaiIcon': ['chat-circle-dots', 'selected', 30],
  'images/jbicon': ['chalkboard-teacher', 'tool', 30],
  'images/jbicona': ['chalkboard-teacher', 'selected', 30],
  'images/tab-4': ['user', 'tool', 30],
  'images/tab-4.4': ['user', 'selected', 30],

  // the bar that a page draws itself
  'images/tab-3': ['clipboard-text', 'tool', 30],
  'images/tab-3.3': ['clipboard-text', 'selected', 30],
  'images/shop': ['chalkboard-teacher', 'tool', 30],
  'images/shopa': ['chalkboard-teacher', 'selected', 30],

  'images/warning': ['warning', 'warning', 48],
  'sign-up/hot': ['fire', 'warning', 24],

  // kinds of companies: owners, managers, agents, dispatchers, owners who manage for others
  'jobs/cdzp': ['sailboat', 'thing', 20],
  'jobs/cbgl': ['buildings', 'thing', 20],
  'jobs/qtzj': ['handshake', 'thing', 20],
  'jobs/lwpq': ['users-three', 'thing', 20],
  'jobs/cdcg': ['anchor', 'thing', 20],

  'hjwcbd/jyzd': ['chalkboard-teacher', 'thing', 64],
  'sign-up/boshimao': ['graduation-cap', 'thing', 64],

  'images/face1': ['smiley-meh', 'warning', 48],
  'images/face2': ['smiley', 'thing', 48],

  'images/audio-play': ['play-circle', 'selected', 32],
  'images/audio-pause': ['pause-circle', 'selected', 32],
  'images/audio-speaker': ['speaker-high', 'thing', 32],

  'images/icon185': ['chat-centered-text', 'thing', 32],
  'images/icon186': ['scales', 'thing', 32],
  'images/topic-baodian': ['shield-check', 'thing', 64],
  'images/topic-chengji': ['exam', 'thing', 64],
  'images/topic-hot': ['fire', 'thing', 64],
  'images/score-11': ['medal', 'warning', 32],
}
