import { visitorPage } from '~/shared/nav/visitorPage'

export default visitorPage({
  address: '/p/proposal/',
  namespace: 'offer',
  screen: () => import('./customer/CustomerProposal').then((file) => file.CustomerProposal),
})
