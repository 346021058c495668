import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/auth', screen: () => import('./ToLogin').then((file) => file.ToLogin), isPublic: true },
    { path: '/auth/login', screen: () => import('./LoginScreen').then((file) => file.LoginScreen), isPublic: true },
    { path: '/auth/logout', screen: () => import('./LogoutScreen').then((file) => file.LogoutScreen), isPublic: true },
    { path: '/auth/signup', screen: () => import('./SignUpScreen').then((file) => file.SignUpScreen), isPublic: true },
  ],
})
