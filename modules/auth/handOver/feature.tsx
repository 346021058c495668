import { feature } from '~/shared/nav/feature'

const returns = () => import('./IntegrationReturns')

export default feature({
  routes: [
    {
      path: '/auth/gateway',
      screen: () => import('./GatewayScreen').then((file) => file.GatewayScreen),
      isPublic: true,
    },
    {
      path: '/auth/sso-callback',
      screen: () => import('./SsoCallbackScreen').then((file) => file.SsoCallbackScreen),
      isPublic: true,
    },
    {
      path: '/customers/sign-in',
      screen: () => import('./CustomersAuthRedirect').then((file) => file.CustomersAuthRedirect),
      isPublic: true,
    },
    {
      path: '/integrations/microsoft/callback',
      screen: () => returns().then((file) => file.MicrosoftIntegrationCallback),
      isPublic: true,
    },
    { path: '/chat/oauth-callback', screen: () => returns().then((file) => file.ChatCallback), isPublic: true },
    {
      path: '/integrations/callback/:provider',
      screen: () => returns().then((file) => file.IntegrationCallback),
      isPublic: true,
    },
  ],
})
