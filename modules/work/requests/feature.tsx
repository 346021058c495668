/*
 * Registers the requests screen with the app: its route, navigation entry, quick action, settings
 * parts, help and record links. Screens and parts sit behind dynamic imports, so their code loads
 * when first asked for. The live lists use the same words that open the query keys in the data
 * module, so a renamed key has to change here too.
 */
import { Inbox } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

/**
 * Route, navigation, action and record links are all built from this one path.
 */
const href = '/essentials/flow/requests'

export default feature({
  routes: [{ path: href, screen: () => import('./RequestsScreen').then((file) => file.RequestsScreen) }],
  navigation: [
    {
      section: 'home',
      group: text('nav:work', 'Work'),
      order: 70,
      href,
      icon: Inbox,
      label: text('nav:requests', 'Requests'),
      keywords: text('places:requests', 'ask intake internal help it forms queue'),
      isBoard: true,
    },
  ],
  actions: [{ label: text('nav:newRequest', 'New request'), icon: Inbox, href: `${href}?new` }],
  parts: [
    {
      place: 'work settings',
      order: 10,
      part: () => import('./RequestTypesEditor').then((file) => file.RequestTypesEditor),
    },
    { place: 'work settings', order: 20, part: () => import('./RequestNotices').then((file) => file.RequestNotices) },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  live: [
    { table: 'hub_work_requests', lists: ['work-requests', 'request-details', 'project-requests'] },
    { table: 'work_request_updates', lists: ['request-details'] },
  ],
  records: [
    { kind: 'request', label: text('nav:request', 'Request'), icon: Inbox, href: (id) => `${href}?request=${id}` },
  ],
})
