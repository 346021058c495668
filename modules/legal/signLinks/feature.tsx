import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/ops/autosign/links', screen: () => import('./SignLinksList').then((file) => file.SignLinksList) },
    { path: '/ops/autosign/links/:id', screen: () => import('./SignLinkDetail').then((file) => file.SignLinkDetail) },
    {
      path: '/ops/autosign/links/:id/edit',
      hasOwnFrame: true,
      screen: () => import('./SignLinkFieldEditor').then((file) => file.SignLinkFieldEditor),
    },
    {
      path: '/ops/autosign/links/:id/entries/:entry',
      screen: () => import('./SignLinkEntryDetails').then((file) => file.SignLinkEntryDetails),
    },
  ],
  live: [
    { table: 'inkvalor_powerforms', lists: ['signlinks', 'signlink'] },
    { table: 'inkvalor_powerform_submissions', lists: ['signlink-entries', 'signlink-counts'] },
    { table: 'sign_link_events', lists: ['signlink-entries'] },
  ],
})
