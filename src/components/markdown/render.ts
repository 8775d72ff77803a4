import MarkdownIt from 'markdown-it'
import { cleanHtml } from '@/components/rich-text/cleanHtml'

// the texts are typed or generated line by line, and mean their line breaks
const markdown = new MarkdownIt({ html: true, breaks: true })

export const render = (text: string): string => markdown.render(text)

/** The first text of an app takes many times as long as a later one. Who shows texts at a tap has it done before. */
export const warmUp = (): unknown => cleanHtml(render('**1**\n2\n\n- 3'))
