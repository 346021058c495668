import { visitorPage } from '~/shared/nav/visitorPage'

export default visitorPage({
  address: '/p/f/',
  namespace: 'sharing',
  screen: () => import('./SharedFile').then((file) => file.SharedFile),
})
