import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/p/d/:token',
      screen: () => import('./viewer/SharedDesignViewer').then((file) => file.SharedDesignViewer),
      isPublic: true,
    },
  ],
})
