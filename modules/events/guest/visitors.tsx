import { visitorPage } from '~/shared/nav/visitorPage'

export default visitorPage({
  address: '/p/e/',
  namespace: 'social',
  screen: () => import('./GuestEvent').then((file) => file.GuestEvent),
})
