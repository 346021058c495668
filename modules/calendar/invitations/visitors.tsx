import { visitorPage } from '~/shared/nav/visitorPage'

export default visitorPage({
  address: '/p/m/',
  namespace: 'comms',
  screen: () => import('./InvitationScreen').then((file) => file.InvitationScreen),
})
