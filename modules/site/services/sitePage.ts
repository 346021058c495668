import type { ReactElement } from 'react'
import type { Translate } from '~/packages/core/translations'
import type { SiteLanguage } from './languages'
import { loadRecordTexts } from './loadSiteBundle'

/** A page of the website. Routes, hosting rules, the search and the sitemap follow from the list of all. */
export type SitePage = {
  /** The same in every language, whose code stands before it: "/products/crm". */
  path: string
  describe: (t: Translate) => { title: string; description: string; keywords?: string }
  /** Fetched when somebody opens it. */
  open: (language: SiteLanguage) => Promise<ReactElement>
  /** Where the search lists it; the pages of a tool that others use are found by its comparison. */
  group?: 'Products' | 'Pages' | 'Categories' | 'Competitors'
  /** Words that find it and are not shown. Those of the page's language come with its description. */
  keywords?: string
  changes?: 'weekly' | 'monthly' | 'yearly'
  /** For crawlers, from 0 to 1. */
  priority?: number
  /** Written by the build in every language that has texts. Others are written in English, and drawn in the browser. */
  isInAllLanguages?: boolean
  /** For those who make the website: neither search nor crawlers know it. */
  isHidden?: boolean
}

/** The default export of a `pages.tsx` below `modules/site/`. */
export const sitePages = (pages: SitePage[]): SitePage[] => pages

/** The same for pages that tell more of products, categories or trades than the names of products: those texts come with them. */
export const recordPages = (pages: SitePage[]): SitePage[] =>
  pages.map((page) => ({
    ...page,
    async open(language) {
      const [body] = await Promise.all([page.open(language), loadRecordTexts(language)])
      return body
    },
  }))
