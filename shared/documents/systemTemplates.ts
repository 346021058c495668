import { hexToHslTriplet, hslToHex } from '~/packages/core/brand/brandTheme'
import { readColor } from '~/packages/core/brand/readColor'
import { documentTypes, type DocumentType } from './documentTypes'
import { createPlaceReader } from './placeInMarkup'
import { escapeValue, pictureAddress, safeValue } from './safeValue'
import { templatesOf, type TemplateSet } from './templateSets'

/** What stored templates know of their company, all optional. */
export type TemplateBrandContext = Partial<
  Record<
    | 'companyName'
    | 'logoUrl'
    | 'primaryColor'
    | 'address'
    | 'email'
    | 'phone'
    | 'website'
    | 'city'
    | 'country'
    | 'industry',
    string
  >
>

const usualColor = '#0EA5E9'
const marks = /\{\{(?:(brand|company)\.(\w+)|logo)\}\}|\[(?:LOGO|Logo|logo)\]/g

function shade(color: string, change: number): string {
  const [hue = 0, saturation = 0, lightness = 0] = hexToHslTriplet(color).split(' ').map(Number.parseFloat)
  return hslToHex(hue, saturation, lightness + change)
}

function colorBlock(color: string): string {
  return `<style>:root{--brand-primary:${color};--brand-primary-light:${shade(color, 20)};--brand-primary-dark:${shade(color, -20)}}</style>`
}

/** Writes brand and company into a template. What is not known stays open until a document is drawn. */
export function applyTemplateBrandContext(html: string, brand?: TemplateBrandContext): string {
  if (!brand) return html
  const color = readColor(brand.primaryColor ?? '')
  const values: Record<string, string | undefined> = {
    'brand.logo': brand.logoUrl,
    'brand.logo_url': brand.logoUrl,
    'brand.primary_color': color ?? usualColor,
    'brand.color': color ?? usualColor,
    'company.name': brand.companyName,
    'company.phone': brand.phone,
    'company.email': brand.email,
    'company.address': brand.address,
    'company.city': brand.city,
    'company.country': brand.country,
    'company.website': brand.website,
    'company.industry': brand.industry,
  }
  const picture =
    brand.logoUrl &&
    `<img src="${escapeValue(pictureAddress(brand.logoUrl))}" alt="${escapeValue(brand.companyName || 'Logo')}" style="max-height:60px;width:auto">`
  const markup = createPlaceReader()
  let end = 0
  const filled = html.replace(marks, (token: string, group?: string, name?: string, place?: number) => {
    markup.take(html.slice(end, place))
    end = Number(place) + token.length
    const at = markup.place()
    markup.pass()
    // In the text an address would be read as it is: there the picture itself is meant.
    if (!group || (name === 'logo' && at.kind === 'text')) return picture || token
    const value = values[`${group}.${name}`]
    return value ? safeValue(value, at) : token
  })
  if (!color || filled.includes('--brand-primary')) return filled
  const start = filled.includes('<head>') ? '<head>' : '<html>'
  return filled.includes(start) ? filled.replace(start, () => start + colorBlock(color)) : colorBlock(color) + filled
}

/** The built-in templates of a style as rows of a workspace. */
export const systemTemplatesOf = (set: TemplateSet, brand?: TemplateBrandContext, types: DocumentType[] = []) =>
  templatesOf(set)
    .filter(({ documentType }) => types.length === 0 || types.includes(documentType))
    .map(({ name, documentType, category, html }) => ({
      id: crypto.randomUUID(),
      name,
      description: `Default ${documentTypes[documentType].label.english} template using ${set.name} style`,
      document_type: documentType,
      category,
      template_set_id: set.id,
      html_content: applyTemplateBrandContext(html, brand),
    }))
