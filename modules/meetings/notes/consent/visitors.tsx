import { visitorPage } from '~/shared/nav/visitorPage'

export default visitorPage({
  address: '/p/consent/',
  namespace: 'notes',
  screen: () => import('./ConsentPage').then((file) => file.ConsentPage),
})
