import { visitorPage } from '~/shared/nav/visitorPage'

export default visitorPage({
  address: '/p/meet/',
  namespace: 'meeting',
  screen: () => import('./MeetingForVisitors').then((file) => file.MeetingForVisitors),
})
