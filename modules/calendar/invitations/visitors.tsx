import { visitorPage } from '~/shared/nav/visitorPage'

export default visitorPage({
  address: '/p/i/',
  namespace: 'comms',
  screen: () => import('./InvitationScreen').then((file) => file.InvitationScreen),
})
