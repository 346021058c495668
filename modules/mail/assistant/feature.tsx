import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/intelligence/mail/assistant',
      screen: () => import('./AssistantScreen').then((file) => file.AssistantScreen),
    },
  ],
  live: [
    { table: 'mail_ea_actions', lists: ['mailEa.actions', 'mail-counts'] },
    { table: 'mail_ea_runs', lists: ['mailEa.runs', 'mailEa.actions'] },
    { table: 'mail_ea_settings', lists: ['mailEa.settings', 'mail-counts'] },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
})
