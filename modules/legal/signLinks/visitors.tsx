import { visitorPage } from '~/shared/nav/visitorPage'

export default visitorPage({
  address: '/p/agreement/',
  namespace: 'signing',
  screen: () => import('./page/SignLinkSign').then((file) => file.SignLinkSign),
})
