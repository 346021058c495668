/*
 * Adds a page to the menus and takes it out again, on a site with one page stored as a component
 * tree and one as markup, so that both ways of editing are run.
 */
import { expect, it } from 'vitest'
import type { BuiltPage } from '~/shared/builder/pages/builtPages'
import { withoutPageInMenus, withPageInMenus } from './menuLinks'

it('leads to a new page from the menus of all, and no longer once it is deleted', () => {
  // The link to `/tea` in the paragraph stands outside the menu and has to survive the removal.
  const html = '<header><nav class="site-links"><a href="/shop">Shop</a></nav></header><p><a href="/tea">Tea</a></p>'
  const link = (href: string, name: string) => ({
    type: 'link',
    tagName: 'a',
    attributes: { href },
    components: [{ type: 'textnode', content: name }],
  })
  const built = { components: [{ classes: ['site-links'], components: [link('/shop', 'Shop')] }] }
  const page = (id: string, component: BuiltPage['component']): BuiltPage => {
    return { id, name: 'Tea', slug: id, component, styles: [], html }
  }
  const site = { styles: [], pages: [page('', built), page('tea', html)] }
  const linked = withPageInMenus(site, 'tea')
  expect(linked.pages[0]?.component).toEqual({
    components: [{ classes: ['site-links'], components: [link('/shop', 'Shop'), link('/tea', 'Tea')] }],
  })
  expect(linked.pages[1]?.html).toContain('Shop</a><a href="/tea">Tea</a></nav>')
  // Removal must restore both forms exactly, not merely drop the link.
  expect(withoutPageInMenus(linked, 'tea')).toEqual(site)
})
