/** Outside markup is cleaned here, by a list of what may stay. Everything that the app draws of it comes through. */
import purify from 'dompurify'

const tags = `a b blockquote br caption center code col colgroup dd del div dl dt em figcaption figure font
  h1 h2 h3 h4 h5 h6 hr i img ins li mark ol p pre s section small span strike strong sub sup
  table tbody td tfoot th thead tr u ul`.split(/\s+/)
const attributes = 'align alt colspan height href rowspan src start style valign width'.split(' ')
/** None of them can move a text out of its place. Sizes of type are the app's own: they follow the user's setting. */
const styles = ['color', 'font-style', 'font-weight', 'text-align', 'text-decoration-line', 'vertical-align', 'width']

/** Grey and black are the ink of the page that a text was copied from; ours may be light on dark. */
function isInk(colour: string): boolean {
  const [red, green, blue] = (colour.match(/\d+/g) ?? []).map(Number)
  if (red === undefined || green === undefined || blue === undefined) return /black|white|gr[ae]y|text/.test(colour)
  return Math.max(red, green, blue) - Math.min(red, green, blue) < 32
}

function cleanStyle(style: CSSStyleDeclaration): string {
  return styles
    .map((name) => [name, style.getPropertyValue(name)] as const)
    .filter(([name, value]) => value && !(name === 'color' && isInk(value)))
    .map(([name, value]) => `${name}: ${value}`)
    .join('; ')
}

purify.addHook('beforeSanitizeAttributes', (node) => {
  // the old way to colour words
  const colour = node instanceof HTMLElement && node.getAttribute('color')
  if (colour) node.style.color = colour
})
purify.addHook('uponSanitizeAttribute', (node, attribute) => {
  if (attribute.attrName === 'style') {
    attribute.attrValue = cleanStyle((node as HTMLElement).style)
    attribute.keepAttr = attribute.attrValue !== ''
  }
  if (attribute.attrName === 'href') attribute.keepAttr = /^https?:\/\//i.test(attribute.attrValue)
})

export function cleanHtml(html: string): string {
  return purify.sanitize(html, {
    ALLOWED_TAGS: tags,
    ALLOWED_ATTR: attributes,
    ALLOW_DATA_ATTR: false,
    ALLOW_ARIA_ATTR: false,
    // pictures also stand on the phone and in the text itself
    ALLOWED_URI_REGEXP: /^(https?:|blob:|data:image\/|(?![a-z][a-z\d+.-]*:))/i,
  })
}
