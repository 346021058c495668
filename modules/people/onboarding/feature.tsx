import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/hr/onboarding', screen: () => import('./OnboardingScreen').then((file) => file.OnboardingScreen) },
    { path: '/hr/onboarding/:id', screen: () => import('./editing/JourneyEditor').then((file) => file.JourneyEditor) },
    {
      path: '/ops/member/onboarding',
      screen: () => import('./journey/JourneyScreen').then((file) => file.JourneyScreen),
    },
  ],
  parts: [
    { place: 'my hr', order: 5, part: () => import('./journey/OwnJourneys').then((file) => file.OwnJourneys) },
    { place: 'my hr', order: 30, part: () => import('./journey/OwnGoals').then((file) => file.OwnGoals) },
    {
      place: 'employee tabs',
      order: 40,
      part: () => import('./employee/StartTab').then((file) => file.StartTab),
      tab: { id: 'start', label: text('journeys:title', 'Onboarding') },
      permission: 'hr',
      permissionLevel: 'manage',
    },
    {
      place: 'employee tabs',
      order: 50,
      part: () => import('./employee/Goals').then((file) => file.GoalsTab),
      tab: { id: 'goals', label: text('journeys:goal.tab', 'Goals') },
      permission: 'hr',
      permissionLevel: 'manage',
    },
    {
      place: 'hr overview',
      order: 10,
      part: () => import('./OnboardingCard').then((file) => file.OnboardingCard),
      permission: 'hr',
      permissionLevel: 'manage',
    },
  ],
  live: [
    { table: 'onboarding_journeys', lists: ['onboarding-journeys'] },
    { table: 'employee_onboarding', lists: ['employee-onboarding'] },
    { table: 'employee_onboarding_progress', lists: ['employee-onboarding'] },
    { table: 'onboarding_tasks', lists: ['onboarding-tasks'] },
    { table: 'buddy_assignments', lists: ['buddy-assignments'] },
    { table: 'employee_goals', lists: ['employee-goals'] },
    { table: 'okr_key_results', lists: ['employee-goals'] },
  ],
})
