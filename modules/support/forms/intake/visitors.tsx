import { visitorPage } from '~/shared/nav/visitorPage'

export default visitorPage({
  address: '/p/job/',
  namespace: 'intake',
  screen: () => import('./JobIntakePage').then((file) => file.JobIntakePage),
})
