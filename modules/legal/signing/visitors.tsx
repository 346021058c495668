import { visitorPage } from '~/shared/nav/visitorPage'

export default visitorPage({
  address: '/p/sign/',
  namespace: 'signing',
  screen: () => import('./page/SignerLink').then((file) => file.SignerLink),
})
