import { visitorPage } from '~/shared/nav/visitorPage'

export default visitorPage({
  address: '/queue/',
  namespace: 'guests',
  screen: () => import('./guest/GuestQueuePage').then((file) => file.GuestQueuePage),
})
