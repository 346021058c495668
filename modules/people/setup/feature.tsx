import { SlidersHorizontal, Timer } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'
import { hrSetupAddress } from '~/shared/people/employee'

const forHr = { appId: 'hr', permission: 'hr', permissionLevel: 'manage' } as const

export default feature({
  routes: [
    { path: '/hr/setup', screen: () => import('./SetupScreen').then((file) => file.SetupScreen) },
    {
      path: '/hr/setup/documents/:id',
      screen: () => import('./documents/ArrangementScreen').then((file) => file.ArrangementScreen),
    },
  ],
  actions: [
    { label: text('hrSetup:title', 'HR Setup'), icon: SlidersHorizontal, href: hrSetupAddress, ...forHr },
    { label: text('hrSetup:overtime', 'Overtime rules'), icon: Timer, href: `${hrSetupAddress}?tab=hours`, ...forHr },
  ],
  live: [
    { table: 'employment_arrangements', lists: ['employment-arrangements', 'leave-people'] },
    { table: 'compensation_bands', lists: ['compensation-bands'] },
  ],
})
