/*
 * Writes a sitemap for a language and the index that names those of all written languages. Routes
 * are drawn from `allPages` and already carry localized addresses; while writing, each address is
 * looked up in a map to find its page again and with it the alternates. Both sides get their
 * addresses from `localizedPath`, and this has to stay so, or the lookup finds nothing and the
 * alternates silently drop out.
 */
import { buildSettings } from '~/packages/core/buildSettings'
import { allPages } from './allPages'
import { localizedPath, type SiteLanguage } from './languages'
import { writtenLanguages } from './loadSiteBundle'
import { sitemapAlternates } from './pageHead'

/**
 * `path` has its language code already, as in `/de/compare`, but no origin, which is added in
 * writing.
 */
export type SitemapRoute = { path: string; changefreq: string; priority: number }
type Alternate = ReturnType<typeof sitemapAlternates>[number]

/** Where crawlers find the website. */
export const siteOrigin = `https://${buildSettings.publicSite}`

/** What crawlers are to know, as it stands in a language: in all others only what is written there. */
export const listSitemapRoutes = (language: SiteLanguage = 'en'): SitemapRoute[] =>
  allPages
    .filter((page) => !page.isHidden && (language === 'en' || page.isInAllLanguages))
    .map(({ path, changes = 'monthly', priority = 0.5 }) => ({
      path: localizedPath(path, language),
      changefreq: changes,
      priority,
    }))

/**
 * Filled once when the module loads, with an entry for every page in every written language:
 * `/compare` and `/de/compare` lead to the same page.
 */
const pageAt = new Map(
  allPages.flatMap((page) => writtenLanguages.map((language) => [localizedPath(page.path, language), page] as const)),
)
/**
 * An empty list both for an unknown address and for a page that is not in all languages.
 */
const alternatesOf = (path: string): Alternate[] => {
  const page = pageAt.get(path)
  return page ? sitemapAlternates(page, siteOrigin) : []
}

/**
 * Values go into the XML as they are, so a path has to do without characters such as `&`; the test
 * beside it checks this for the English routes.
 */
const writeRoute = ({ path, changefreq, priority }: SitemapRoute, date: string, alternates: Alternate[]) =>
  [
    '  <url>',
    `    <loc>${siteOrigin}${path}</loc>`,
    `    <lastmod>${date}</lastmod>`,
    `    <changefreq>${changefreq}</changefreq>`,
    `    <priority>${priority}</priority>`,
    alternates
      .map(({ lang, href }) => `    <xhtml:link rel="alternate" hreflang="${lang}" href="${href}" />`)
      .join('\n'),
    '  </url>',
  ].join('\n')

/**
 * The first ten characters of the ISO form are the day in UTC, which near midnight can differ from
 * the local one.
 */
const today = () => new Date().toISOString().slice(0, 10)

/** The sitemap of a language. */
export const buildSitemapXml = (date = today(), routes = listSitemapRoutes()): string =>
  [
    '<?xml version="1.0" encoding="UTF-8"?>',
    '<urlset xmlns="http://www.sitemaps.org/schemas/sitemap/0.9"',
    '        xmlns:xhtml="http://www.w3.org/1999/xhtml">',
    routes.map((route) => writeRoute(route, date, alternatesOf(route.path))).join('\n'),
    '</urlset>',
  ].join('\n')

/** Names the sitemaps of all languages. */
export const buildSitemapIndex = (date = today()): string =>
  [
    '<?xml version="1.0" encoding="UTF-8"?>',
    '<sitemapindex xmlns="http://www.sitemaps.org/schemas/sitemap/0.9">',
    ...writtenLanguages.map(
      (language) => `  <sitemap><loc>${siteOrigin}/sitemaps/${language}.xml</loc><lastmod>${date}</lastmod></sitemap>`,
    ),
    '</sitemapindex>',
  ].join('\n')
