import { visitorPage } from '~/shared/nav/visitorPage'

export default visitorPage({
  address: '/p/jobs/',
  namespace: 'jobs',
  screen: () => import('./careers/CareersPage').then((file) => file.CareersPage),
})
