/*
 * Checks the pure parts of publishing: the host of a site, the address made from a name, the
 * finished documents and the search for dead links. The tables run one case per row, while the
 * document test builds a small site of two pages and looks for pieces of the resulting markup.
 */
import { expect, it } from 'vitest'
import type { Website } from '~/modules/websites/content/website'
import { publishedSiteUrl } from './publishedSiteUrl'
import { goneLinks } from './linksWithin'
import { siteDocuments } from './siteDocuments'
import { addressFrom } from './useAddress'

// Each row holds the subdomain, the host the application is open on, the options and the expected
// address. The suffix " me " is trimmed before it is joined, and an enterprise workspace drops it
// altogether.
it.each([
  ['halden', 'localhost', {}, undefined],
  ['', 'app.zorvex.example', {}, undefined],
  ['halden', 'app.zorvex.example', { subdomainSuffix: ' me ' }, 'https://halden.me.zorvex.example'],
  ['halden', 'app.zorvex.example', { subdomainSuffix: 'me', isEnterprise: true }, 'https://halden.zorvex.example'],
])('finds “%s” from %s with %j at %s', (subdomain, here, options, address) =>
  expect(publishedSiteUrl(subdomain, 'zorvex.example', options, here)).toBe(address),
)

// Only the Latin part of a mixed name survives, and a name without any gives an empty address, so
// callers must cope with an empty string.
it.each([
  ['Halden Tableware', 'halden-tableware'],
  ['مقهى Luna في المنامة', 'luna'],
  ['عيادة لؤلؤة للجلدية', ''],
])('makes an address of “%s”: “%s”', (name, address) => expect(addressFrom(name)).toBe(address))

const page = (slug: string, html: string) => ({ id: slug || 'home', name: slug, slug, component: '', styles: [], html })
const site = (...pages: Website['pages']): Website => ({
  pages,
  styles: `h1{color:red;font-family:'Halden Sans'}`,
  facts: { seo: { pageTitle: 'Halden' }, loadedFonts: [] },
})

it('writes documents whose links hold anywhere, with room for the products of the moment', () => {
  const home = page(
    '',
    '<div>Halden</div><a href="/shop#new">Shop</a><div data-products="all"><p>Old price</p></div><footer>Oslo<p data-address="Kai 4">Kai 4</p><p data-address="Kai 4">Our shop: Kai 4</p></footer>',
  )
  const { pages, frame } = siteDocuments(site(home, page('shop', '<h1>Shop</h1>')), {
    name: 'Halden',
    language: 'ar',
    picture: 'https://halden.example/a.jpg',
    fonts: [
      { name: 'Halden Sans', url: '/storage/v1/object/public/brand-assets/a.woff2' },
      { name: 'Other', url: '/b.woff2' },
    ],
  })
  expect(pages[0]?.document).toContain('<html lang="ar" dir="rtl">')
  expect(pages[0]?.document).toContain('<meta property="og:image" content="https://halden.example/a.jpg">')
  // The link gains the site: prefix and keeps its fragment, while the content of the product place
  // gives way to a comment for the server to fill.
  expect(pages[0]?.document).toContain(
    '<a href="site:/shop#new">Shop</a><div data-products="all"><!--products:all--></div>',
  )
  expect(pages[0]?.document).not.toContain('Old price')
  // Visitors haven't installed the typefaces of the company.
  expect(pages[0]?.document).toMatch(/@font-face\{font-family:"Halden Sans";[^}]*url\("http[^"]+\/a\.woff2"\)/)
  // The styles name only Halden Sans, so the file of the other font must not turn up.
  expect(pages[0]?.document).not.toContain('b.woff2')
  // Later pages put their own name before the site title; the first one carries the site title
  // alone.
  expect(pages[1]?.document).toContain('<title>shop · Halden</title>')
  expect(frame).toMatch(/<!--content-->.*<footer>Oslo/)
  // What somebody has written themselves stays.
  expect(frame).toContain('<p><!--address--></p><p>Our shop: Kai 4</p>')
})

it('names the links whose page is gone, and no others', () => {
  // The first three lead to known pages once query, fragment, closing slash and encoding are gone.
  // The next two are recognised as elsewhere, and the last doesn't start with a slash. That leaves
  // "/team", whose words are joined across the nested tag.
  const menu = ['/', '/shop/#new', '/%C3%BCber?a=1', '/products/bowl', '//halden.example/a', 'https://a.example/b']
  const links = menu.map((href) => `<a href="${href}">There</a>`).join('')
  const { body } = new DOMParser().parseFromString(`${links}<a href="/team#us">Our <b>team</b></a>`, 'text/html')
  expect([...goneLinks(body, new Set(['/', '/shop', '/über']))]).toEqual([['/team', 'Our team']])
})
