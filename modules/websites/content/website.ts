import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import {
  type BuiltPages,
  isSame,
  joinPages,
  readPages,
  type StoredPages,
  writePages,
} from '~/shared/builder/pages/builtPages'
import type { PagesWith } from '~/shared/builder/pages/openPages'

const seoFields = [
  'pageTitle',
  'metaDescription',
  'ogTitle',
  'ogDescription',
  'ogImage',
  'canonicalUrl',
  'robots',
  'favicon',
  'language',
] as const

/** What searches and shared links show of a site, and the language in which its shop, forms and emails speak. */
export type SeoSettings = Partial<Record<(typeof seoFields)[number], string>>

export type SiteFacts = {
  seo: SeoSettings
  /** Typefaces that its pages need. */
  loadedFonts: string[]
  designMetadata?: Json
}

/** A website while it is open. */
export type Website = PagesWith<SiteFacts>

/** The content of a website as it is stored. */
export type WebsiteContent = StoredPages & {
  version?: number
  assets?: Json[]
  seo?: Json
  loadedFonts?: Json
  /** There is no project of the builder yet, only markup. */
  needsHydration?: boolean
  designMetadata?: Json
}

const textsIn = (value: Json | undefined): string[] =>
  Array.isArray(value) ? value.filter((one): one is string => typeof one === 'string') : []

export function readWebsite(stored: WebsiteContent, nameOf: (number: number) => string): Website {
  const seo = jsonObject(stored.seo)
  const known = seoFields.flatMap((field) => (typeof seo[field] === 'string' ? [[field, seo[field]]] : []))
  const { designMetadata } = stored
  const project = stored.needsHydration ? undefined : stored.gjsProject
  return {
    ...readPages({ ...stored, gjsProject: project }, nameOf),
    facts: {
      seo: Object.fromEntries(known),
      loadedFonts: textsIn(stored.loadedFonts),
      ...(designMetadata === undefined ? {} : { designMetadata }),
    },
  }
}

export const writeWebsite = ({ facts, ...pages }: Website): WebsiteContent => ({
  version: 1,
  assets: [],
  ...writePages(pages),
  ...facts,
})

/** What two people did to a site, each on pages of their own; nothing where it can't be joined. */
export function joinWebsites(base: Website, own: Website, theirs: Website): Website | undefined {
  const pages: BuiltPages | undefined = joinPages(base, own, theirs)
  if (!pages) return undefined
  if (isSame(own.facts, base.facts)) return { ...pages, facts: theirs.facts }
  if (isSame(theirs.facts, base.facts) || isSame(theirs.facts, own.facts)) return { ...pages, facts: own.facts }
  return undefined
}
