import { visitorPage } from '~/shared/nav/visitorPage'

export default visitorPage({
  address: '/p/i/',
  namespace: 'bill',
  screen: () => import('./customer/CustomerInvoice').then((file) => file.CustomerInvoice),
})
