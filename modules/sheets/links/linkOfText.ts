import { readTypedLink } from '~/packages/core/markup/typedLink'
import { isEmail } from '~/packages/core/people/isEmail'

/** Names of files and abbreviations have a dot, too: alone an address needs an ending that only addresses have. */
const hostAlone =
  /^[\p{L}\d][\p{L}\d.-]+\.(?:com|org|net|info|biz|app|dev|shop|online|example|(?!js|ts|md|py|gz)[a-z]{2})(?:[/?#:]|$)/iu

/** Where a text leads that is an address and nothing else. */
export function linkOfText(text: string): string | undefined {
  if (text.length > 2000 || !/[.:]/.test(text)) return undefined
  const typed = text.trim()
  const isAddress = /^(?:https?:\/\/|www\.|mailto:|tel:)/i.test(typed) || isEmail(typed) || hostAlone.test(typed)
  return isAddress ? readTypedLink(typed) : undefined
}

/** Where a link of a file or of HYPERLINK leads: "#Prices!A1" to a place in the workbook. Nothing for what no page may open. */
export const readSetLink = (link: string): string | undefined =>
  link.startsWith('#') ? link : readTypedLink(link.trim().replaceAll(' ', '%20'))
