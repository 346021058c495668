import { visitorPage } from '~/shared/nav/visitorPage'

export default visitorPage({
  address: '/book/',
  namespace: 'guests',
  screen: () => import('./guest/TableBookingPage').then((file) => file.TableBookingPage),
})
