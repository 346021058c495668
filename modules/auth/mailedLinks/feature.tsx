import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/auth/sign-in-link',
      screen: () => import('./SignInLinkScreen').then((file) => file.SignInLinkScreen),
      isPublic: true,
    },
    {
      path: '/auth/verify-email',
      screen: () => import('./VerifyEmailScreen').then((file) => file.VerifyEmailScreen),
      isPublic: true,
    },
    {
      path: '/auth/confirm',
      screen: () => import('./ConfirmScreen').then((file) => file.ConfirmScreen),
      isPublic: true,
    },
    {
      path: '/auth/confirm-address',
      screen: () => import('./ConfirmAddressScreen').then((file) => file.ConfirmAddressScreen),
      isPublic: true,
    },
    {
      path: '/auth/callback',
      screen: () => import('./AuthCallbackScreen').then((file) => file.AuthCallbackScreen),
      isPublic: true,
    },
    {
      path: '/callback',
      screen: () => import('./CallbackRelayPage').then((file) => file.CallbackRelayPage),
      isPublic: true,
    },
  ],
})
