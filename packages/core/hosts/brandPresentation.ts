export type BrandPresentation = {
  name: string
  homeUrl: string
  /** The logo of the brand's own portal, where it has one. */
  portalLogoUrl?: string
}

const product: BrandPresentation = { name: 'Zorvex', homeUrl: '/' }

const brands: Record<string, BrandPresentation | undefined> = {
  zorvex: product,
  glimmora: { name: 'Glimmora', homeUrl: '/' },
}

/** How a brand presents itself before anybody has signed in. */
export function resolveBrandPresentation(slug: string | null | undefined): BrandPresentation {
  return brands[slug?.trim().toLowerCase() ?? ''] ?? product
}
