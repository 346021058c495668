import { expect, it } from 'vitest'
import { addPage, renamePage } from './pageChanges'
import { emptyWebsite } from './newWebsite'

it('gives a renamed page an address by its name, unless a menu leads to it or it is online', () => {
  const site = addPage(emptyWebsite('Home'), 'about', 'About')
  const slugs = ({ pages }: typeof site) => pages.map(({ slug }) => slug)
  expect(slugs(renamePage(site, 'about', 'About us'))).toEqual(['', 'about-us'])
  expect(slugs(renamePage(site, 'about', 'About us', site, ['', 'about']))).toEqual(['', 'about'])
  const pages = site.pages.map((page) => ({ ...page, html: '<a href="/about">About</a>' }))
  expect(slugs(renamePage({ ...site, pages }, 'about', 'About us'))).toEqual(['', 'about'])
})

it('gives a new page the header and footer of the first one, as they look there', () => {
  const site = emptyWebsite('Home')
  const html = '<header id="top">Kiln</header><section id="jars">Jars</section><footer>Oslo</footer>'
  const styles = ['#top', '#jars'].map((selector) => ({ selectors: [selector], style: { color: 'red' } }))
  const [, added] = addPage({ ...site, pages: [{ ...site.pages[0]!, html, styles }] }, 'about', 'About').pages
  expect(added).toMatchObject({ html: '<header id="top">Kiln</header><footer>Oslo</footer>', styles: [styles[0]] })
})
