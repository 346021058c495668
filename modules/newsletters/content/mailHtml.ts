import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { drawDesignedMail, leavePlace } from '~/packages/core/marketing/designedMail'
import { cleanBuiltMarkup } from '~/shared/builder/cleanBuilt'
import { cssOfPage } from '~/shared/builder/pages/builtPages'
import type { Newsletter } from './newsletter'

/** How much a selector decides: ids before classes before names. */
const weightOf = (selector: string) =>
  100 * (selector.match(/#/g)?.length ?? 0) +
  10 * (selector.match(/[.[:]/g)?.length ?? 0) +
  (selector.match(/(^|[\s>+~])[a-z]/gi)?.length ?? 0)

/** Writes the rules of a style sheet into the elements that they speak of: many mail programs read nothing else. */
export function inlineStyles(markup: string, css: string): string {
  const page = new DOMParser().parseFromString(markup, 'text/html')
  const sheet = new CSSStyleSheet()
  sheet.replaceSync(css)
  const rules = Array.from(sheet.cssRules)
    .filter((rule) => rule instanceof CSSStyleRule)
    .flatMap(({ selectorText, style }) =>
      selectorText.split(',').map((selector) => ({ selector, text: style.cssText })),
    )
    .filter(({ selector }) => !/:(?!not|is|where|first|last|nth)|^\s*(body|html)\s*$/.test(selector))
    .toSorted((one, other) => weightOf(one.selector) - weightOf(other.selector))
  const written = new Map<Element, string>()
  for (const { selector, text } of rules)
    for (const element of page.body.querySelectorAll(selector))
      written.set(element, `${written.get(element) ?? ''}${text}`)
  for (const [element, text] of written) element.setAttribute('style', `${text}${element.getAttribute('style') ?? ''}`)
  return page.body.innerHTML
}

/** What holds for the whole mail, such as its letters. */
function bodyStyle(css: string): string {
  const sheet = new CSSStyleSheet()
  sheet.replaceSync(css)
  return Array.from(sheet.cssRules)
    .filter((rule) => rule instanceof CSSStyleRule && rule.selectorText === 'body')
    .map((rule) => (rule as CSSStyleRule).style.cssText)
    .join('')
}

/** With the typefaces that it brings along. */
export type MailToSend = Newsletter & { fontRules?: string }

/** The mail without what stands around it, as campaigns store it. */
export function mailBody(newsletter: MailToSend): string {
  const { pages, facts, fontRules } = newsletter
  const [page] = pages
  const { html = '' } = page ?? {}
  const all = page ? cssOfPage(newsletter, page) : ''
  const preview = facts.previewText.trim()
  // Inboxes show the first words. They stand where nobody sees them in the mail itself.
  const hidden = preview
    ? `<div style="display:none;max-height:0;overflow:hidden;font-size:1px;line-height:1px;color:transparent">${escapeMarkup(preview)}</div>`
    : ''
  const fonts = fontRules ? `<style>${fontRules}</style>` : ''
  return `${fonts}${hidden}<div style="${escapeMarkup(bodyStyle(all).replace(/margin[^;]*;/g, ''))}">${inlineStyles(cleanBuiltMarkup(html), all)}</div>`
}

/** The whole mail as a document, with the postal address of its company where it goes to readers. */
export const mailDocument = (newsletter: MailToSend, language: string, postalAddress?: string): string =>
  drawDesignedMail(mailBody(newsletter), {
    language,
    title: newsletter.facts.subject,
    ways: postalAddress === undefined ? undefined : { postalAddress, preferences: leavePlace },
  })
