import { visitorPage } from '~/shared/nav/visitorPage'

export default visitorPage({
  address: '/p/by/',
  namespace: 'sharing',
  screen: () => import('./PortfolioPage').then((file) => file.PortfolioPage),
})
