import { Marked } from 'marked'
import { cleanHtml } from './cleanMarkup'

const marked = new Marked({
  renderer: {
    /** A task says itself whether it is done: a box to tick would be no text. */
    listitem(item) {
      const state = item.task ? ` data-checked="${item.checked === true}"` : ''
      return `<li${state}>${this.parser.parse(item.tokens)}</li>\n`
    },
  },
})

/** A text in Markdown as clean markup. It brings the reader of Markdown: import it once there is such a text. */
export const markdownToHtml = (text: string): string => cleanHtml(marked.parse(text, { async: false }))
