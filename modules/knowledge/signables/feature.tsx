/*
 * Registers signing with the app: the list and the two detail screens, the entry in the
 * navigation, the lists that depend on each database table, and the sentence for the timeline. The
 * screens are imported by function, so their code loads when it is asked for.
 */
import { FileSignature } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/intelligence/wiki/signing', screen: () => import('./SigningScreen').then((file) => file.SigningScreen) },
    {
      path: '/intelligence/wiki/signing/templates/:id',
      screen: () => import('./TemplateScreen').then((file) => file.TemplateScreen),
    },
    {
      path: '/intelligence/wiki/signing/requests/:id',
      // The ids in these paths reach the screens by name, so renaming `:id` means changing what
      // they read from the route.
      screen: () => import('./RequestScreen').then((file) => file.RequestScreen),
    },
  ],
  // Who signs what is known to those who send documents.
  areas: [
    {
      href: '/intelligence/wiki/signing',
      label: text('nav:pagesToSign', 'Pages to sign'),
      permission: 'knowledge',
      permissionLevel: 'contribute',
      instead: '/intelligence/wiki',
    },
  ],
  live: [
    { table: 'signable_templates', lists: ['signable-templates', 'signable-stats'] },
    { table: 'signable_requests', lists: ['signable-requests', 'signable-stats'] },
    { table: 'signable_request_events', lists: ['signable-requests', 'crm-activities'] },
  ],
  timeline: {
    signable_sent: {
      icon: FileSignature,
      tone: 'purple',
      sentence: text('crm:timeline.signableSent', '<b>{{who}}</b> sent <b>{{subject}}</b> to be signed'),
    },
  },
})
