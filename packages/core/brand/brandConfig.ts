import type { BrandRow } from './brandRegistry'

export type BrandWelcome = {
  headline: string
  subtitle: string
  bullets: [string, string, string]
  primaryCta?: string
  secondaryCta?: string
}

/** How a brand presents itself. */
export type BrandConfig = {
  name: string
  homeUrl: string
  accentColor: string
  contactSalesEmail: string
  /** The logo of the brand's own portal, where it has one. */
  portalLogoUrl: string
  /** Whether the logo keeps its colours on a dark page. */
  preserveLogoColor: boolean
  showPoweredBy: boolean
  welcome?: BrandWelcome
}

const product: BrandConfig = {
  name: 'Zorvex',
  homeUrl: '/',
  accentColor: '#2843dc',
  contactSalesEmail: 'sales@zorvex.example',
  portalLogoUrl: '',
  preserveLogoColor: true,
  showPoweredBy: false,
}

const brands = new Map([
  ['zorvex', product],
  ['glimmora', { ...product, name: 'Glimmora', showPoweredBy: true }],
  ['flintpage', { ...product, name: 'Flintpage', showPoweredBy: true }],
])

/** What is known of a brand before anything has been read; the product itself for one that is not known. */
export const getBrandConfig = (slug?: string | null): BrandConfig =>
  brands.get(slug?.trim().toLowerCase() ?? '') ?? product

/** Operators write three points or leave the welcome to us. */
function welcomeOf(row: BrandRow): BrandWelcome | undefined {
  const { welcome_headline: headline, welcome_subtitle: subtitle, welcome_bullets: points } = row
  const [first, second, third, ...more] = points ?? []
  if (!headline || !subtitle || first === undefined || second === undefined || third === undefined) return undefined
  return more.length > 0
    ? undefined
    : {
        headline,
        subtitle,
        bullets: [first, second, third],
        primaryCta: row.welcome_primary_cta ?? undefined,
        secondaryCta: row.welcome_secondary_cta ?? undefined,
      }
}

/** The same with what operators have registered for the brand. */
export function mergeBrandRow(config: BrandConfig, row: BrandRow | undefined): BrandConfig {
  if (!row) return config
  return {
    name: row.display_name || config.name,
    homeUrl: row.home_url || config.homeUrl,
    accentColor: row.accent_color || config.accentColor,
    contactSalesEmail: row.contact_sales_email || config.contactSalesEmail,
    portalLogoUrl: row.portal_logo_url ?? config.portalLogoUrl,
    preserveLogoColor: row.preserve_logo_color === true,
    showPoweredBy: row.show_powered_by === true,
    welcome: welcomeOf(row) ?? config.welcome,
  }
}
