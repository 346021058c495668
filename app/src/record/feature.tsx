import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/record/:kind/:id', screen: () => import('./RecordScreen').then((file) => file.RecordScreen) }],
})
