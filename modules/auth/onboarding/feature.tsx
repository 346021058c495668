/*
 * Registers two public routes; their screens are dynamic imports, so that their code can load
 * apart from the rest.
 */
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/auth/onboarding',
      screen: () => import('./OnboardingScreen').then((file) => file.OnboardingScreen),
      isPublic: true,
    },
    {
      path: '/auth/flow',
      screen: () => import('~/modules/auth/services/flows/FlowRunLanding').then((file) => file.FlowRunLanding),
      isPublic: true,
    },
  ],
})
