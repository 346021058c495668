/*
 * Registers the visitor page under its address; its screen is imported on demand.
 */
import { visitorPage } from '~/shared/nav/visitorPage'

export default visitorPage({
  address: '/p/signable/',
  namespace: 'signing',
  screen: () => import('./page/SignableLink').then((file) => file.SignableLink),
})
