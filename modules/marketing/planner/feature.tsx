import { CalendarRange, Puzzle } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/create/content-planner', screen: () => import('./PlannerScreen').then((file) => file.PlannerScreen) },
    {
      path: '/settings/social-extension',
      screen: () => import('./ExtensionScreen').then((file) => file.ExtensionScreen),
    },
  ],
  navigation: [
    {
      section: 'customers',
      group: text('nav:grow', 'Grow'),
      order: 320,
      href: '/create/content-planner',
      icon: CalendarRange,
      label: text('nav:contentPlanner', 'Content Planner'),
      keywords: text('places:contentPlanner', 'social media posts publishing schedule'),
      appId: 'crm',
      permission: 'marketing',
    },
    {
      section: 'settings',
      group: text('nav:workspaceGroup', 'Workspace'),
      order: 157,
      href: '/settings/social-extension',
      icon: Puzzle,
      label: text('nav:socialExtension', 'Social extension'),
      description: text('nav:socialExtensionDesc', 'What the browser extension for social posts may do'),
      keywords: text('nav:socialExtensionWords', 'browser plugin linkedin posts marketing'),
      permission: 'marketing',
    },
  ],
  connections: [
    {
      service: 'linkedin',
      serves: text('nav:linkedinServes', 'Posts that are published at their time'),
      access: text('nav:linkedinAccess', 'Your name, and publishing posts in it'),
    },
    {
      service: 'facebook',
      serves: text('nav:facebookServes', 'Posts on your pages, published at their time'),
      access: text('nav:facebookAccess', 'Your pages and their Instagram accounts, and publishing posts there'),
    },
  ],
  live: [
    { table: 'social_posts', lists: ['social-posts'] },
    { table: 'social_accounts', lists: ['social-accounts'] },
    { table: 'content_calendar_items', lists: ['content-calendar'] },
  ],
})
