import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { directionOf } from '~/packages/core/languages/directionOf'
import { languageWritten } from '~/packages/core/languages/languageWritten'
import { tagsOf } from '~/packages/core/markup/elementsOf'
import { lineOf } from '~/packages/core/markup/textOf'
import { translations } from '~/packages/core/translations'

/** Stands where each reader's own way to leave belongs. */
export const leavePlace = '{{unsubscribe_url}}'

/** In which of our languages a mail is written. */
export const languageOf = (html: string): string => languageWritten(lineOf(html))

/** Leads to where readers choose what they get. In the browser the texts have to be here, see `useLetter`. */
export function leaveWords(language: string): string {
  const t = translations.writeIn(language)
  return t('letters:leaveMails', 'Unsubscribe or choose what you get')
}

/** Mails of the designer are laid out by tables, as mail programs show nothing else in columns. */
export const isDesignedMail = (content: string): boolean =>
  tagsOf(content, 'table').some(({ role }) => role === 'presentation')

/** Whether a mail says the postal address itself: its street or its town, as the name stands in many mails. */
export function saysAddress(words: string, postalAddress: string): boolean {
  const [name = '', ...parts] = postalAddress.toLowerCase().split(', ')
  const numbered = parts.filter((part) => /\d/.test(part))
  const said = words.toLowerCase().replace(/\s+/g, ' ')
  const known = numbered.length > 0 ? numbered : parts.length > 0 ? parts : [name]
  return known.some((part) => said.includes(part))
}

type Ways = { postalAddress: string; preferences: string }

/** What the law asks of a mail to many, as far as the mail itself lacks it. */
function lackingOf(content: string, { postalAddress, preferences }: Ways): string {
  const address = saysAddress(lineOf(content), postalAddress) ? '' : escapeMarkup(postalAddress)
  const leave = content.includes(leavePlace)
    ? ''
    : `<a href="${escapeMarkup(preferences)}" style="color:inherit">${escapeMarkup(leaveWords(languageOf(content)))}</a>`
  const lines = [address, leave].filter(Boolean)
  return lines.length > 0
    ? `<div style="padding:24px 32px;text-align:center;font-family:Arial,sans-serif;font-size:12px;line-height:1.6;color:#5c6663">${lines.join('<br/>')}</div>`
    : ''
}

/** On phones, columns stand below one another. */
const phoneRules =
  '@media only screen and (max-width:620px){img{max-width:100%!important;height:auto!important}.mail-column{display:block!important;width:100%!important;box-sizing:border-box}}'

/**
 * What a mail says of its typefaces stands before it, and belongs into its head: by itself, as some programs drop the whole sheet in
 * which they meet it, and for screens only, as Outlook would show another typeface than the next one in the list.
 */
const ofFonts = /^<style>((?:@font-face\{[^{}<]*\})+)<\/style>/

/** The colour behind the whole mail is that of its outermost part. */
function groundOf(content: string): string | undefined {
  const shown = tagsOf(content.slice(0, 5000), 'div').find(({ style = '' }) => !style.includes('display:none'))
  const rules = (shown?.style ?? '').split(';').map((rule) => rule.split(':').map((part) => part.trim()))
  const color = rules.find(([name = '']) => name === 'background-color' || name === 'background')?.[1]
  return color && /^[#\w(),. %]+$/.test(color) ? color : undefined
}

type Drawn = {
  language?: string
  title?: string
  /** Without them the mail stands as it is, for whoever is no reader of it. */
  ways?: Ways
  /** Follows after the mail. */
  end?: string
}

/** A designed mail as a document: the same in the builder and its checks, as a file, in a preview and at its readers. */
export function drawDesignedMail(whole: string, { language, title, ways, end = '' }: Drawn): string {
  const [before = '', fonts = ''] = ofFonts.exec(whole) ?? []
  const content = whole.slice(before.length)
  const ground = groundOf(content)
  const spoken = language ?? languageOf(content)
  const direction = directionOf(spoken)
  return `<!doctype html>
<html lang="${escapeMarkup(spoken)}" dir="${direction}">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<meta name="color-scheme" content="light">
<title>${escapeMarkup(title ?? '')}</title>
${fonts && `<style>@media screen{${fonts}}</style>\n`}<style>${phoneRules}</style>
</head>
<body style="margin:0;padding:0;background-color:${ground ?? '#ffffff'}">
<table role="presentation" width="100%" cellpadding="0" cellspacing="0" border="0"${ground ? ` style="background-color:${ground}"` : ''}><tr><td align="center">
<table role="presentation" width="640" cellpadding="0" cellspacing="0" border="0" style="width:100%;max-width:640px"><tr><td align="${direction === 'rtl' ? 'right' : 'left'}">
${content}
${ways ? lackingOf(content, ways) : ''}
</td></tr></table>
</td></tr></table>
${end}</body>
</html>
`
}
