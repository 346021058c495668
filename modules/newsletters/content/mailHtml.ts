import { escapeMarkup } from '~/packages/core/escapeMarkup'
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

/** The mail without what stands around it, for a campaign: that adds address and the way to leave. */
export function mailBody(newsletter: Newsletter): string {
  const { pages, facts } = newsletter
  const [page] = pages
  const { html = '' } = page ?? {}
  const all = page ? cssOfPage(newsletter, page) : ''
  const preview = facts.previewText.trim()
  // Inboxes show the first words. They stand where nobody sees them in the mail itself.
  const hidden = preview
    ? `<div style="display:none;max-height:0;overflow:hidden;font-size:1px;line-height:1px;color:transparent">${escapeMarkup(preview)}</div>`
    : ''
  return `${hidden}<div style="${escapeMarkup(bodyStyle(all).replace(/margin[^;]*;/g, ''))}">${inlineStyles(cleanBuiltMarkup(html), all)}</div>`
}

/** The whole mail as a document. */
export function mailDocument(newsletter: Newsletter, language: string): string {
  return `<!doctype html>
<html lang="${escapeMarkup(language)}">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>${escapeMarkup(newsletter.facts.subject)}</title>
<style>@media only screen and (max-width:620px){img{max-width:100%!important;height:auto!important}.mail-column{display:block!important;width:100%!important;box-sizing:border-box}}</style>
</head>
<body style="margin:0;padding:0">
<table role="presentation" width="100%" cellpadding="0" cellspacing="0" border="0"><tr><td align="center">
<table role="presentation" width="640" cellpadding="0" cellspacing="0" border="0" style="width:100%;max-width:640px"><tr><td>
${mailBody(newsletter)}
</td></tr></table>
</td></tr></table>
</body>
</html>
`
}
