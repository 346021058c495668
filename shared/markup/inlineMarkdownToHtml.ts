import { escapeMarkup } from '~/packages/core/escapeMarkup'

/** An address without a scheme, or with one that only leads somewhere. */
const isHarmless = (target: string): boolean => /^(https?|mailto|tel):/i.test(target) || !target.includes(':')

const link = (whole: string, words: string, target: string): string =>
  isHarmless(target) ? `<a href="${target}" target="_blank" rel="noopener noreferrer">${words}</a>` : words

/** Bold, emphasis, code and links of a plain text as markup. Whatever markup it holds itself stays visible as text. */
export function inlineMarkdownToHtml(text: string): string {
  if (!text) return text
  return escapeMarkup(text)
    .replace(/`([^`\n]+?)`/g, '<code style="font-family: monospace">$1</code>')
    .replace(/\*\*(.+?)\*\*/g, '<strong>$1</strong>')
    .replace(/__(.+?)__/g, '<strong>$1</strong>')
    .replace(/(?<!\*)\*(?!\*)([^*\n]+)(?<!\*)\*(?!\*)/g, '<em>$1</em>')
    .replace(/(^|[\s(])_([^_\n]+)_(?=[\s).,;:!?]|$)/g, '$1<em>$2</em>')
    .replace(/\[([^\]\n]+)\]\(([^()\s<>"]+)\)/g, link)
}
