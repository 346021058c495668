import type { SiteCompany } from '~/shared/builder/useCompany'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { readableOn, strictHslTriplet } from '~/packages/core/brand/brandTheme'

export type Variables = Record<string, string>

type SitePage = { name: string; slug: string }

const missing: Partial<Record<keyof SiteCompany, string>> = { name: 'Your Company', website: '#' }
const isColor = (value: string) => /^(#[\da-f]{3,8}|(rgb|hsl)a?\([\d\s.,%/]+\))$/i.test(value)

/** The colours that a template declares, with those of the brand in their place. */
export function variablesOf(template: string, company: SiteCompany): Variables {
  const declared: Variables = {}
  for (const [, rule = ''] of template.matchAll(/:root\s*\{([^}]*)\}/g))
    for (const [, name = '', value = ''] of rule.matchAll(/(--[\w-]+)\s*:\s*([^;]+)/g)) declared[name] = value.trim()
  if (isColor(company.primaryColor)) declared['--brand-primary'] = company.primaryColor
  if (isColor(company.secondaryColor)) declared['--brand-secondary'] = company.secondaryColor
  const primary = declared['--brand-primary'] ?? ''
  if (strictHslTriplet(primary)) declared['--brand-primary-text'] = readableOn(primary)
  return declared
}

/** Beside each colour the same as hue, saturation and lightness, which can be made lighter or see-through. */
export const withHsl = (variables: Variables): Variables =>
  Object.fromEntries(
    Object.entries(variables).flatMap(([name, value]) => {
      const hsl = strictHslTriplet(value)
      return hsl
        ? [
            [name, value],
            [`${name}-hsl`, hsl],
          ]
        : [[name, value]]
    }),
  )

export const rootRule = (variables: Variables): string =>
  `:root{${Object.entries(variables)
    .map(([name, value]) => `${name}:${value}`)
    .join(';')}}`

/** What a template says of its looks beside its colours. */
export const ownRulesOf = (template: string): string =>
  [...template.matchAll(/<style[^>]*>([\s\S]*?)<\/style>/gi)]
    .map(([, css = '']) => css.replaceAll(/:root\s*\{[^}]*\}/g, '').trim())
    .join('\n')

/** An address that is still as it was written follows that of the company, see `siteDocuments`. */
export const addressAttribute = 'data-address'

/** The markup of a template with the facts of the company, and with links to the pages that the site has. */
export function fillTemplate(template: string, company: SiteCompany, pages: SitePage[]): string {
  const links = pages
    .slice(1, 7)
    .map(({ name, slug }) => `<a href="/${escapeMarkup(slug)}">${escapeMarkup(name)}</a>`)
    .join('')
  const marked = company.address
    ? template.replaceAll('>{{brand.address}}<', ` ${addressAttribute}="{{brand.address}}">{{brand.address}}<`)
    : template
  const filled = Object.entries(company).reduce((text, [field, value]) => {
    const said = value || missing[field as keyof SiteCompany] || ''
    return text.replaceAll(`{{brand.${field}}}`, () => escapeMarkup(said))
  }, marked)
  return (
    filled
      .replaceAll(/<style[^>]*>[\s\S]*?<\/style>/gi, '')
      // A company without a phone number has no line for it.
      .replaceAll(/<p><a href="(mailto|tel):"><\/a><\/p>/g, '')
      .replaceAll(/(<nav class="site-links">)\s*(<\/nav>)/g, (_, start: string, end: string) => start + links + end)
      .trim()
  )
}
