import { visitorPage } from '~/shared/nav/visitorPage'

export default visitorPage({
  address: '/p/d/',
  namespace: 'sharing',
  screen: () => import('./viewer/SharedDesignViewer').then((file) => file.SharedDesignViewer),
})
