import { escapeMarkup } from '~/packages/core/escapeMarkup'

const isBlock = /^<(?:h[1-3]|ul|hr|p class)/

/** Written ads and letters as markup: headings, lists, rules, a subject, and stars for what matters. Nothing else of the text is markup. */
export function renderRecruitmentMarkdown(text: string): string {
  const marked = escapeMarkup(text.replaceAll(/\r\n?/g, '\n'))
    .replaceAll(/\*\*(.+?)\*\*/g, '<strong>$1</strong>')
    .replaceAll(/(?<!\*)\*(?![\s*])(.+?)(?<!\s)\*(?!\*)/g, '<em>$1</em>')
    .replaceAll(/^(#{1,3}) +(.*)$/gm, (_, marks: string, words) => `<h${marks.length}>${words}</h${marks.length}>`)
    .replaceAll(/^Subject: +(.*)$/gm, '<p class="lead"><strong>$1</strong></p>')
    .replaceAll(/^---+ *$/gm, '<hr>')
    .replaceAll(/^[*-]\s+(.*)$/gm, '<li>$1</li>')
    .replaceAll(/<li>.*<\/li>(?:\n<li>.*<\/li>)*/g, (items) => `<ul>${items.replaceAll('\n', '')}</ul>`)
    // Headings and lists end the paragraph before them, also without a blank line.
    .replaceAll(/^(?:<(?:h[1-3]|ul|hr|p class).*)$/gm, '\n\n$&\n\n')
  return marked
    .split(/\n{2,}/)
    .map((part) => part.trim())
    .filter(Boolean)
    .map((part) => (isBlock.test(part) ? part : `<p>${part.replaceAll('\n', '<br>')}</p>`))
    .join('')
}
