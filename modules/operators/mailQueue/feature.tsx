/*
 * Registers the mail queue screen under its route and in the platform section of the navigation;
 * the screen and the count beside its entry are imported when their functions are called, not with
 * this module.
 */
import { MailCheck } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/super-admin/mail-queue', screen: () => import('./MailQueueScreen').then((file) => file.MailQueueScreen) },
  ],
  navigation: [
    {
      section: 'platform',
      order: 30,
      href: '/super-admin/mail-queue',
      icon: MailCheck,
      label: text('nav:mailQueue', 'Mail Queue'),
      count: () => import('~/modules/operators/services/PlatformCount').then((file) => file.MailCount),
      minRole: 'operator',
      operatorArea: 'workspaces.view',
    },
  ],
})
