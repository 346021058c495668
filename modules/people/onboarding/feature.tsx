import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/hr/onboarding', screen: () => import('./OnboardingScreen').then((file) => file.OnboardingScreen) },
    {
      path: '/ops/member/onboarding',
      screen: () => import('./journey/JourneyScreen').then((file) => file.JourneyScreen),
    },
  ],
  parts: [
    { place: 'my hr', order: 5, part: () => import('./journey/OwnJourneys').then((file) => file.OwnJourneys) },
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
    { table: 'buddy_assignments', lists: ['buddy-assignments'] },
    { table: 'employee_goals', lists: ['employee-goals'] },
  ],
})
