import { visitorPage } from '~/shared/nav/visitorPage'

export default visitorPage({
  address: '/p/times/',
  namespace: 'calendarTimes',
  screen: () => import('./OfferTimesScreen').then((file) => file.OfferTimesScreen),
})
