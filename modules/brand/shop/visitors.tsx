import { visitorPage } from '~/shared/nav/visitorPage'

export default visitorPage({
  address: '/brand/portals/shop/',
  namespace: 'storefront',
  screen: () => import('./store/ShopVisit').then((file) => file.ShopVisit),
})
