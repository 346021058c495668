import { visitorPage } from '~/shared/nav/visitorPage'

export default visitorPage({
  address: '/form/',
  namespace: 'forms',
  screen: () => import('./page/PublicForm').then((file) => file.PublicForm),
})
