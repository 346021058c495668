import { BrainCircuit } from 'lucide-react'
import { aiFlag } from '~/packages/core/rights/featureFlags'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/intelligence/brain', screen: () => import('./ProfileScreen').then((file) => file.ProfileScreen) },
    {
      path: '/knowledge/complete-setup',
      screen: () => import('./wizard/WizardScreen').then((file) => file.CompleteSetupScreen),
    },
    {
      path: '/knowledge/update-setup',
      screen: () => import('./wizard/WizardScreen').then((file) => file.UpdateSetupScreen),
    },
  ],
  navigation: [
    {
      section: 'intelligence',
      order: 17,
      href: '/intelligence/brain',
      activePrefixes: ['/knowledge/complete-setup', '/knowledge/update-setup'],
      icon: BrainCircuit,
      label: text('nav:businessProfile', 'Business profile'),
      keywords: text('places:businessProfile', 'what ai knows company facts voice services'),
      description: text('nav:businessProfileHint', 'What the AI knows about the company'),
      permission: 'knowledge',
    },
  ],
  setup: [
    {
      id: 'brain',
      order: 65,
      title: text('common:home.checklist.steps.brain.title', 'Teach the AI your business'),
      description: text(
        'common:home.checklist.steps.brain.description',
        'Seven questions, and it answers and writes as you would',
      ),
      href: '/knowledge/complete-setup',
      featureKey: aiFlag,
      permission: 'knowledge',
      permissionLevel: 'contribute',
      minRole: 'admin',
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
})
