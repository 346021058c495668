import { visitorPage } from '~/shared/nav/visitorPage'

export default visitorPage({
  address: '/meet/',
  namespace: 'meet',
  screen: () => import('./page/PublicMeetingPage').then((file) => file.PublicMeetingPage),
})
