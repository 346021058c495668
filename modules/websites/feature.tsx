/*
 * Declares what websites add to the app: routes, navigation, live tables, project actions, a
 * create entry, help and record links. Screens, dialogs and downloads are functions around a
 * dynamic import, so their code is loaded when one is called and not with this declaration.
 */
import { Globe } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

/**
 * Encoding keeps an id from breaking the query: "a&b" becomes design=a%26b.
 */
const address = (id: string) => `/create/website-editor?design=${encodeURIComponent(id)}`

/**
 * The names under lists have to agree with the query keys: "domain-purchases" is the first part of
 * the key in domainsData, so renaming one means renaming the other.
 */
export default feature({
  routes: [
    { path: '/customers/websites', screen: () => import('./sites/SitesScreen').then((file) => file.SitesScreen) },
    { path: '/customers/websites/:id', screen: () => import('./sites/SiteScreen').then((file) => file.SiteScreen) },
    { path: '/websites', screen: () => import('./sites/SiteLink').then((file) => file.SiteLink) },
    {
      path: '/create/website-editor/web/:domain/*',
      hasOwnFrame: true,
      // The star also takes the path below the domain: for web/company.example/about the domain is
      // company.example and the rest is "about".
      screen: () => import('./sites/ShownSite').then((file) => file.ShownSite),
    },
    {
      path: '/create/website-editor',
      hasOwnFrame: true,
      admitsGuests: true,
      // The design is named in the query and not in the path, so this one route serves the record
      // links, the editors prefix and a blank start alike.
      screen: () => import('./screen/WebsiteRoute').then((file) => file.WebsiteRoute),
    },
  ],
  navigation: [
    {
      section: 'customers',
      group: text('nav:sell', 'Sell'),
      order: 95,
      href: '/customers/websites',
      icon: Globe,
      label: text('nav:websites', 'Websites'),
      keywords: text('nav:websitesWords', 'Web shop, domain, online shop, homepage'),
      appId: 'websites',
      permission: 'website',
    },
  ],
  live: [
    { table: 'websites', lists: ['websites', 'storefronts'] },
    { table: 'workspace_website_projects', lists: ['websites'] },
    { table: 'storefront_products', lists: ['storefront-products'] },
    { table: 'storefront_categories', lists: ['storefront-categories'] },
    { table: 'storefront_orders', lists: ['storefront-orders', 'storefront-products'] },
    { table: 'domain_purchases', lists: ['domain-purchases'] },
  ],
  log: { website_created: text('sites:log.created', 'Website created') },
  editors: { website: '/create/website-editor?design=' },
  projects: [
    {
      kinds: ['website'],
      forms: [{ id: 'html', label: text('projects:asWebPage', 'Web page'), icon: Globe }],
      // Shares its module with picture, so whichever is called first loads the code of both.
      download: () => import('./content/downloadSite').then((file) => file.downloadSite),
      picture: () => import('./content/downloadSite').then((file) => file.pictureOfSite),
      shown: () => import('./visitors/SharedSite').then((file) => file.SharedSite),
      published: () => import('./publishing/PublishPanel').then((file) => file.PublishPanel),
    },
  ],
  create: [
    {
      order: 108,
      label: text('nav:website', 'Website'),
      action: text('nav:newWebsite', 'New Website'),
      icon: Globe,
      href: '/customers/websites?new',
      dialog: () => import('./sites/NewSiteDialog').then((file) => file.NewSiteDialog),
      appId: 'websites',
      permission: 'website',
      permissionLevel: 'contribute',
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  records: [
    { kind: 'website', label: text('nav:website', 'Website'), icon: Globe, href: address },
    { kind: 'earlier website', label: text('nav:website', 'Website'), icon: Globe, href: address },
  ],
})
