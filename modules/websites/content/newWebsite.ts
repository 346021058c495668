import type { Website } from './website'
import { baseStyles } from './siteStyles'

/** A site with one empty page. */
export const emptyWebsite = (name: string): Website => ({
  pages: [{ id: crypto.randomUUID(), name, slug: '', component: '', styles: [], html: '' }],
  styles: baseStyles,
  facts: { seo: {}, loadedFonts: [] },
})
