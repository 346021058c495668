import type { Website } from './website'
import { baseStylesOf, type Looks } from './siteStyles'

/** A site with one empty page, in the looks of its brand. */
export const emptyWebsite = (name: string, looks: Looks = {}): Website => ({
  pages: [{ id: crypto.randomUUID(), name, slug: '', component: '', styles: [], html: '' }],
  styles: baseStylesOf(looks),
  facts: { seo: {}, loadedFonts: [] },
})
