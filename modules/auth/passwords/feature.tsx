/*
 * Registers the two password pages as public routes, each importing its screen only when the
 * route's screen function is called.
 */
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/auth/forgot-password',
      screen: () => import('./ForgotPasswordScreen').then((file) => file.ForgotPasswordScreen),
      isPublic: true,
    },
    {
      path: '/auth/reset-password',
      screen: () => import('./ResetPasswordScreen').then((file) => file.ResetPasswordScreen),
      isPublic: true,
    },
  ],
})
