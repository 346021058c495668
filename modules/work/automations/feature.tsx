import { Workflow } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

const href = '/essentials/flow/automations'

export default feature({
  routes: [
    {
      path: '/essentials/flow/automations',
      screen: () => import('./AutomationsScreen').then((file) => file.AutomationsScreen),
    },
    {
      path: '/essentials/flow/automations/:id',
      screen: () => import('./AutomationScreen').then((file) => file.AutomationScreen),
    },
  ],
  navigation: [
    {
      section: 'home',
      group: text('nav:work', 'Work'),
      order: 90,
      href,
      icon: Workflow,
      label: text('nav:automations', 'Automations'),
      keywords: text('places:automations', 'workflows rules triggers robots steps'),
      appId: 'workflows',
      permission: 'projects',
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  live: [
    { table: 'flow_automations', lists: ['flow-automations', 'flow-automation'] },
    { table: 'flow_pauses', lists: ['flow-pauses'] },
    { table: 'flow_automation_runs', lists: ['flow-automation-runs', 'flow-automations'] },
  ],
})
