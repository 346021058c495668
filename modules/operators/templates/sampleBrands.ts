import { readColor } from '~/packages/core/brand/readColor'

export type SampleBrand = Partial<
  Record<
    | 'logo'
    | 'logoLight'
    | 'logoDark'
    | 'name'
    | 'tagline'
    | 'website'
    | 'email'
    | 'phone'
    | 'address'
    | 'primaryColor'
    | 'secondaryColor'
    | 'accentColor',
    string
  >
>

export type SampleCompany = Partial<
  Record<
    | 'companyName'
    | 'address'
    | 'phone'
    | 'email'
    | 'website'
    | 'industry'
    | 'city'
    | 'country'
    | 'jurisdiction'
    | 'primaryColor'
    | 'logoUrl',
    string
  >
>

/** Stands where a brand has no logo. */
export const placeholderLogo = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" width="120" height="40"><rect width="120" height="40" rx="6" fill="#e2e8f0"/><text x="60" y="26" font-family="sans-serif" font-size="16" fill="#475569" text-anchor="middle">Logo</text></svg>',
)}`

const replaced = (html: string, values: Record<string, string>) =>
  Object.entries(values).reduce((filled, [path, value]) => filled.replaceAll(`{{${path}}}`, () => value), html)

/** A template with the values of a brand, and with neutral ones where it has none. */
export function fillSampleBrandPlaceholders(html: string, brand: SampleBrand): string {
  const logo = brand.logo || placeholderLogo
  const filled = replaced(html, {
    'brand.logo': logo,
    'brand.logo_light': brand.logoLight || logo,
    'brand.logo_dark': brand.logoDark || logo,
    'brand.name': brand.name || 'Your Company',
    'brand.tagline': brand.tagline || 'Your tagline here',
    'brand.website': brand.website || 'www.company.example',
    'brand.email': brand.email || 'hello@company.example',
    'brand.phone': brand.phone || '+1 555 0100',
    'brand.address': brand.address || '123 Business St, City, Country',
  })
  const colors = { primary: brand.primaryColor, secondary: brand.secondaryColor, accent: brand.accentColor }
  return Object.entries(colors).reduce(
    (text, [name, color]) =>
      color && readColor(color)
        ? text.replace(new RegExp(String.raw`var\(--brand-${name},\s*#[\da-f]{3,6}\)`, 'gi'), () => color)
        : text,
    filled,
  )
}

/** A template with the values of a company, and with what is still to be filled in where one is missing. */
export function fillSampleCompanyPlaceholders(html: string, company: SampleCompany): string {
  const today = new Intl.DateTimeFormat('en-US', { dateStyle: 'long' }).format(new Date())
  return replaced(html, {
    'company.name': company.companyName || '[Your Company Name]',
    'company.address': company.address || '[Your Address]',
    'company.phone': company.phone || '[Your Phone]',
    'company.email': company.email || '[Your Email]',
    'company.website': company.website || '[Your Website]',
    'company.industry': company.industry || '[Your Industry]',
    'company.city': company.city || '[Your City]',
    jurisdiction: company.country || company.jurisdiction || '[Your Jurisdiction]',
    'brand.primary_color': company.primaryColor || '#0EA5E9',
    'brand.logo': company.logoUrl ?? '',
    'date.today': today,
  })
}

/** The button of a mail. Address and label come from callers who have escaped them. */
export const emailButtonHtml = (url: string, label: string): string =>
  `<table role="presentation" cellspacing="0" cellpadding="0" border="0" width="100%"><tr><td style="padding:8px 0 24px"><a href="${url}" target="_blank" style="display:inline-block;padding:13px 32px;background:#09090b;color:#ffffff;text-decoration:none;font-size:15px;font-weight:600;border-radius:8px;font-family:-apple-system,BlinkMacSystemFont,'Segoe UI',Roboto,Helvetica,Arial,sans-serif;letter-spacing:-0.01em">${label}</a></td></tr></table>`
