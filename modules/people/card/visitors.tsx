import { visitorPage } from '~/shared/nav/visitorPage'

export default visitorPage({
  address: '/p/card/',
  namespace: 'common',
  screen: () => import('./PublicDigitalCard').then((file) => file.PublicDigitalCard),
})
