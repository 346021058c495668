import { visitorPage } from '~/shared/nav/visitorPage'

export default visitorPage({
  address: '/p/portal/',
  namespace: 'portals',
  screen: () => import('./page/PublicPortal').then((file) => file.PublicPortal),
})
