import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/auth/onboarding',
      screen: () => import('./OnboardingScreen').then((file) => file.OnboardingScreen),
      isPublic: true,
    },
  ],
})
