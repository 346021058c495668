import { escapeMarkup } from '~/packages/core/escapeMarkup'
import type { DocumentType } from '~/shared/documents/documentTypes'
import { documentValues, type DocumentRecords } from '~/shared/documents/documentValues'
import { renderBrandedTemplate } from '~/shared/documents/renderBrandedTemplate'
import { sampleRecords } from '~/shared/documents/sampleRecords'
import { templateOf, type TemplateSet } from '~/shared/documents/templateSets'
import {
  emailButtonHtml,
  fillSampleBrandPlaceholders,
  fillSampleCompanyPlaceholders,
  type SampleBrand,
  type SampleCompany,
} from './sampleBrands'

export type SampleKind = 'full' | 'bare'

const logo = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" width="180" height="44"><circle cx="22" cy="22" r="18" fill="#0f766e"/><text x="50" y="30" font-family="sans-serif" font-size="22" font-weight="700" fill="#0f766e">Fjordline</text></svg>',
)}`

const brands: Record<SampleKind, SampleBrand> = {
  full: { logo, name: 'Fjordline Studio', primaryColor: '#0f766e', secondaryColor: '#155e75', accentColor: '#b45309' },
  bare: {},
}
const companies: Record<SampleKind, SampleCompany> = {
  full: {
    companyName: 'Fjordline Studio AS',
    address: 'Harbour Street 4, 5003 Bergen',
    phone: '+47 22 00 00 00',
    email: 'hello@fjordline.example',
    website: 'fjordline.example',
  },
  bare: { companyName: 'Fjordline Studio AS', email: 'hello@fjordline.example' },
}

type Sample = { set: TemplateSet; type: DocumentType | 'mail'; brand: SampleKind; company: SampleKind; today: string }

/** A built-in template as a workspace sees it that has all of its brand and company, or little. */
export function drawSample({ set, type, brand, company, today }: Sample): string {
  const [look, own] = [brands[brand], companies[company]]
  const ofBrand = (path: string) => fillSampleBrandPlaceholders(`{{brand.${path}}}`, look)
  const ofCompany = (path: string) => fillSampleCompanyPlaceholders(`{{company.${path}}}`, own)
  const records: DocumentRecords = {
    type: type === 'mail' ? 'letter' : type,
    branding: {
      logo_url: ofBrand('logo'),
      company_name: ofBrand('name'),
      primary_color: look.primaryColor,
      secondary_color: look.secondaryColor,
      accent_color: look.accentColor,
    },
    company: {
      legal_name: ofCompany('name'),
      address_line1: ofCompany('address'),
      phone: ofCompany('phone'),
      email: ofCompany('email'),
      website: ofCompany('website'),
    },
    customer: { name: 'Nordic Hotels', email: 'post@nordic-hotels.example', headquarters: 'Oslo' },
    contact: { full_name: 'Kari Berg' },
    sender: { name: 'Ola Nes' },
    document: { number: '1042', date: today, due_date: today, terms: 'Payment within 30 days' },
    items: [
      { name: 'Design', description: 'Three rounds', quantity: 1, unit_price: 2400 },
      { name: 'Production', quantity: 2, unit_price: 800 },
    ],
    money: { subtotal: 4000, tax: 1000, tax_rate: 25, total: 5000 },
    currency: 'EUR',
    today,
  }
  if (type === 'mail') {
    const address = escapeMarkup('https://fjordline.example/invoice')
    const words = `<p>Hi Kari,</p><p>Here is invoice 1042 from ${escapeMarkup(ofCompany('name'))}.</p>`
    return `<div style="max-width:600px;margin:0 auto;padding:48px 24px;font:15px/1.6 system-ui,sans-serif">${words}${emailButtonHtml(address, 'View invoice')}</div>`
  }
  const html = fillSampleBrandPlaceholders(templateOf(set, type).html, look)
  return renderBrandedTemplate(
    html,
    documentValues(sampleRecords(records, { type, title: 'New menu cards', setId: set.id })),
  )
}
