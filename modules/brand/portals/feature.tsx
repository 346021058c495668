/*
 * Registers the portal screens with the app: their addresses, two navigation entries, one area,
 * the help articles and the tables named for live lists. Seven of the addresses share one list
 * screen, while those ending in an id open a builder or the screen that customers' portals lead
 * to. Screens and articles are given as functions around a dynamic import, so their code loads
 * when such a function is called and not together with this registration.
 */
import { LayoutPanelTop } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

/**
 * Both navigation entries share one `appId` but ask for different permissions: `assets` under
 * brand, `sales` under customers.
 */
export default feature({
  routes: [
    { path: '/brand/portals/list', screen: () => import('./PortalsScreen').then((file) => file.PortalsScreen) },
    { path: '/brand/portals/brand', screen: () => import('./PortalsScreen').then((file) => file.PortalsScreen) },
    { path: '/brand/portals/member', screen: () => import('./PortalsScreen').then((file) => file.PortalsScreen) },
    { path: '/brand/portals/partner', screen: () => import('./PortalsScreen').then((file) => file.PortalsScreen) },
    { path: '/brand/portals/sales', screen: () => import('./PortalsScreen').then((file) => file.PortalsScreen) },
    { path: '/brand/portals/sales/new', screen: () => import('./PortalsScreen').then((file) => file.PortalsScreen) },
    { path: '/customers/sales/portals', screen: () => import('./PortalsScreen').then((file) => file.PortalsScreen) },
    {
      path: '/brand/portals/:kind/:id',
      // `/brand/portals/sales/new` fits this pattern too, with `sales` as kind and `new` as id, so
      // the fixed address has to win over it.
      screen: () => import('./builder/PortalBuilder').then((file) => file.PortalBuilder),
      hasOwnFrame: true,
    },
    {
      path: '/customers/sales/portals/:id',
      // The `twin` lists below name `/customers/sales/portals/shop`, which fits this pattern with
      // `shop` as the id.
      screen: () => import('./PortalOrShop').then((file) => file.PortalOrShop),
      hasOwnFrame: true,
    },
    {
      path: '/create/shared-template',
      screen: () => import('./SharedTemplate').then((file) => file.SharedTemplate),
    },
  ],
  navigation: [
    {
      section: 'brand',
      group: text('nav:share', 'Share'),
      order: 60,
      href: '/brand/portals/list',
      activePrefixes: ['/brand/portals'],
      twin: ['/brand/portals/sales', '/customers/sales/portals/shop'],
      icon: LayoutPanelTop,
      label: text('nav:portals', 'Portals'),
      keywords: text('places:portals', 'press kit partners share brand shop wholesale'),
      appId: 'brand-portals',
      permission: 'assets',
    },
    {
      section: 'customers',
      group: text('nav:sell', 'Sell'),
      order: 97,
      href: '/customers/sales/portals',
      twin: ['/customers/sales/portals/shop', '/brand/portals/sales'],
      icon: LayoutPanelTop,
      label: text('nav:portals', 'Portals'),
      appId: 'brand-portals',
      permission: 'sales',
    },
  ],
  areas: [
    { href: '/brand/portals', label: text('nav:portals', 'Portals'), appId: 'brand-portals', permission: 'assets' },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  live: [
    { table: 'portals', lists: ['portals'] },
    { table: 'portal_invitations', lists: ['portal-invitations'] },
  ],
})
