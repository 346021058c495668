/*
 * Registers the notification settings with the app: their route, their entry in the settings
 * navigation and their help articles. Screen and articles are imported through functions, so their
 * code loads only when asked for.
 */
import { Bell } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/settings/notifications',
      screen: () => import('./NotificationsScreen').then((file) => file.NotificationsScreen),
    },
  ],
  navigation: [
    {
      section: 'settings',
      group: text('nav:personalGroup', 'Personal'),
      order: 20,
      href: '/settings/notifications',
      icon: Bell,
      label: text('nav:notifications', 'Notifications'),
      description: text('nav:notificationsDesc', 'Choose how and when you receive notifications'),
      keywords: text('nav:notificationsWords', 'mail email push browser mentions news quiet'),
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
})
