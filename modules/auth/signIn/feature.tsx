import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/auth/login',
      screen: () => import('./SignInScreen').then((file) => file.SignInScreen),
      isPublic: true,
    },
  ],
})
