/*
 * Holds the sitemap to its exact text, and checks that addresses find their pages and that no page
 * is listed twice.
 */
import { expect, it } from 'vitest'
import { allPages, findPage } from './allPages'
import { buildSitemapXml, listSitemapRoutes, siteOrigin } from './sitemap'

it('writes a sitemap that crawlers can read', () => {
  // No page stands at this path, so it has no alternates, and their empty text leaves the blank
  // line before `</url>`.
  const routes = [{ path: '/nowhere', changefreq: 'weekly', priority: 0.8 }]
  expect(buildSitemapXml('2026-05-19', routes)).toBe(`<?xml version="1.0" encoding="UTF-8"?>
<urlset xmlns="http://www.sitemaps.org/schemas/sitemap/0.9"
        xmlns:xhtml="http://www.w3.org/1999/xhtml">
  <url>
    <loc>${siteOrigin}/nowhere</loc>
    <lastmod>2026-05-19</lastmod>
    <changefreq>weekly</changefreq>
    <priority>0.8</priority>

  </url>
</urlset>`)
  // The first three lines are the declaration and the opening tag. Without routes one empty line
  // remains.
  expect(buildSitemapXml('2026-05-19', []).split('\n').slice(3)).toEqual(['', '</urlset>'])

  const whole = buildSitemapXml()
  expect(whole.match(/<url>/g)).toHaveLength(listSitemapRoutes().length)
  expect(whole).toContain(`hreflang="de" href="${siteOrigin}/de/products/invoicing"`)
  // Nothing is escaped in it.
  expect(listSitemapRoutes().filter(({ path }) => /[^\w/-]/.test(path))).toEqual([])
})

// A code counts only as it is written in the list: `/DE` and `/xx` are read as part of an English
// path.
it.each([
  ['/crm/alternatives', 'en', true],
  ['/de/crm/alternatives/', 'de', true],
  ['/fr-CA', 'fr-CA', true],
  ['/kiln/alternatives', 'en', false],
  ['/xx/compare', 'en', false],
  ['/DE/compare', 'en', false],
])('finds what stands at %s', (pathname, language, isThere) => {
  const { page, language: found } = findPage(pathname)
  expect([found, page !== undefined]).toEqual([language, isThere])
})

it('has each page once', () => {
  expect(new Set(allPages.map(({ path }) => path)).size).toBe(allPages.length)
})
