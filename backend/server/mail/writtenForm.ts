import type { Message } from '~/backend/server/outbox/sendMessage'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { colon } from '~/packages/core/languages/colon'
import { directionOf } from '~/packages/core/languages/directionOf'
import { languageWritten } from '~/packages/core/languages/languageWritten'
import { mailButton } from '~/packages/core/mail/mailButton'
import { fitted } from '~/packages/core/marketing/campaignMail'
import { saysAddress } from '~/packages/core/marketing/designedMail'
import { linkedText } from '~/packages/core/markup/linkedText'
import { replaceTags } from '~/packages/core/markup/replaceMarkup'
import { withEmptyLines } from '~/packages/core/markup/withEmptyLines'
import type { CompanyLook } from './companyLook'

type Words = Pick<Message, 'subject' | 'text' | 'code' | 'link' | 'otherLink'>

/**
 * The markup of a mail as it leaves. Mail programs know no other addresses than whole ones. What is no whole page looks as it did where
 * it was written: by themselves some would show other letters, and wider gaps.
 */
export function leavingForm(html: string, address: string): string {
  const isPage = html.includes('<html')
  const written = replaceTags(isPage ? html : fitted(withEmptyLines(html)), (tag) =>
    !isPage && tag === '<p>'
      ? '<p style="margin:0 0 12px">'
      : tag.replace(/\b(src|href|background)=(["'])\/(?!\/)/gi, `$1=$2${address}/`),
  )
  return isPage ? written : `<div style="font-family:Arial,sans-serif;line-height:1.5">${written}</div>`
}

const languageIn = ({ subject = '', text = '' }: Words) => languageWritten(`${subject}\n${text}`)

/** What a mail says to programs without markup. What its text names already is not said once more below it. */
export function plainWords(words: Words): string {
  const { text = '', code, link, otherLink } = words
  const links = [link, otherLink].flatMap((one) =>
    one && !text.includes(one.href) ? `${one.label}${colon(languageIn(words))}${one.href}` : [],
  )
  return [text, code && !text.includes(code) && code, ...links].filter(Boolean).join('\n\n')
}

const paragraph = (markup: string) => `<p style="margin:0 0 16px">${markup}</p>`

/**
 * The form of a mail of which only words were written: with a button where it leads somewhere, in the colors of the company, from the
 * side from which it is read. It names no ground and no ink, so that it is dark where its reader has everything dark.
 */
export function writtenForm(words: Words, look?: CompanyLook): string {
  const { text = '', code, link, otherLink } = words
  const language = languageIn(words)
  const buttonOf = (one: NonNullable<Words['link']>) => paragraph(mailButton({ ...one, color: look?.color }))
  const links = [link, otherLink].filter((one) => one !== undefined)
  const parts = text.split(/\n{2,}/).map((part) => {
    // The button stands where the text has the address.
    const at = links.findIndex(({ href }) => href === part.trim())
    const [named] = at === -1 ? [] : links.splice(at, 1)
    return named ? buttonOf(named) : paragraph(linkedText(part).replaceAll('\n', '<br>'))
  })
  const postal = look?.postalAddress(language) ?? ''
  const body = [
    look?.logo &&
      `<p style="margin:0 0 24px"><img src="${escapeMarkup(look.logo)}" alt="" style="max-height:40px;max-width:240px;padding:4px;border-radius:4px;background-color:#ffffff"></p>`,
    ...parts,
    code &&
      `<p style="margin:0 0 16px;font-size:26px;font-weight:600;letter-spacing:3px"><span dir="ltr">${escapeMarkup(code)}</span></p>`,
    ...links.map(buttonOf),
    postal &&
      !saysAddress(text, postal) &&
      `<p style="margin:32px 0 0;font-size:12px;opacity:0.7">${escapeMarkup(postal)}</p>`,
  ]
  return `<!doctype html><html lang="${language}" dir="${directionOf(language)}"><head><meta charset="utf-8"><meta name="viewport" content="width=device-width"><meta name="color-scheme" content="light dark"></head><body style="margin:0"><div style="max-width:560px;margin:0 auto;padding:24px 16px;font-family:Arial,sans-serif;font-size:16px;line-height:1.5;overflow-wrap:anywhere">${body.filter(Boolean).join('')}</div></body></html>`
}
