/*
 * Registers the navigation settings: a route whose screen is loaded on demand, an entry in the
 * settings for the role `admin`, and a live link from the table of app requests to the list named
 * `app-waitlist`.
 */
import { PanelLeft } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/settings/navigation', screen: () => import('./NavigationScreen').then((file) => file.NavigationScreen) },
  ],
  navigation: [
    {
      section: 'settings',
      group: text('nav:workspaceGroup', 'Workspace'),
      order: 140,
      href: '/settings/navigation',
      icon: PanelLeft,
      label: text('nav:navigation', 'Navigation'),
      description: text('nav:navigationDesc', 'Choose the apps of the workspace and their order'),
      keywords: text('nav:navigationWords', 'apps modules menu order sections switch off hide'),
      minRole: 'admin',
    },
  ],
  live: [{ table: 'app_waitlist_requests', lists: ['app-waitlist'] }],
  // Imported on demand, like the screen, so the articles' text is not part of this registration.
  help: () => import('./helpArticles').then((file) => file.helpArticles),
})
