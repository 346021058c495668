/*
 * Describes the page under /watch/, whose screen is imported only when called for.
 */
import { visitorPage } from '~/shared/nav/visitorPage'

export default visitorPage({
  address: '/watch/',
  namespace: 'meeting',
  screen: () => import('./WatchPage').then((file) => file.WatchPage),
})
