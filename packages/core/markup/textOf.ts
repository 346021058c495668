import { unescapeMarkup } from '~/packages/core/escapeMarkup'
import { replaceElements, replaceTags } from './replaceMarkup'

const lineEnd = (tag: string): string => {
  if (/^<\/(p|h\d)>/i.test(tag)) return '\n\n'
  return /^<(br *\/?|\/(div|li|tr|blockquote))>/i.test(tag) ? '\n' : ''
}

/** What a page or a mail says, for programs that show no markup. `markOf` says what stands in place of a tag. */
export const textOf = (html: string, markOf = lineEnd): string =>
  unescapeMarkup(
    replaceTags(
      ['style', 'script', 'head'].reduce((rest, tag) => replaceElements(rest, tag, () => ' '), html),
      markOf,
    ),
  )
    .replace(/[ \t\r]+/g, ' ')
    .split('\n')
    .map((line) => line.trim())
    .join('\n')
    .replace(/\n{3,}/g, '\n\n')
    .trim()

/** These stand within words. */
const isInline = (tag: string) => /^<\/?(a|b|code|em|font|i|mark|s|small|span|strong|sub|sup|u)\b/i.test(tag)

/** The same in one line. */
export const lineOf = (html: string): string => textOf(html, (tag) => (isInline(tag) ? '' : ' ')).replace(/\s+/g, ' ')
