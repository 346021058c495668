import { Globe } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

const address = (id: string) => `/create/website-editor?design=${encodeURIComponent(id)}`

export default feature({
  routes: [
    {
      path: '/create/website-editor',
      hasOwnFrame: true,
      admitsGuests: true,
      screen: () => import('./screen/WebsiteRoute').then((file) => file.WebsiteRoute),
    },
  ],
  editors: { website: '/create/website-editor?design=' },
  projects: [
    {
      kinds: ['website'],
      forms: [{ id: 'html', label: text('projects:asWebPage', 'Web page'), icon: Globe }],
      download: () => import('./content/downloadSite').then((file) => file.downloadSite),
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
      href: '/create/website-editor?mode=blank',
      appId: 'websites',
      permission: 'create',
      permissionLevel: 'contribute',
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  records: [
    { kind: 'website', label: text('nav:website', 'Website'), icon: Globe, href: address },
    { kind: 'earlier website', label: text('nav:website', 'Website'), icon: Globe, href: address },
  ],
})
