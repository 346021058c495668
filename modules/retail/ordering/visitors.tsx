import { visitorPage } from '~/shared/nav/visitorPage'

export default visitorPage({
  address: '/order/',
  namespace: 'guests',
  screen: () => import('./guest/OrderingPages').then((file) => file.OrderingPages),
})
