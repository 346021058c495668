import { visitorPage } from '~/shared/nav/visitorPage'

export default visitorPage({
  address: '/p/c/',
  namespace: 'bill',
  screen: () => import('./CustomerCredit').then((file) => file.CustomerCredit),
})
