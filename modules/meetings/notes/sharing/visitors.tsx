import { visitorPage } from '~/shared/nav/visitorPage'

export default visitorPage({
  address: '/p/recording/',
  namespace: 'notes',
  screen: () => import('./SharedRecording').then((file) => file.SharedRecording),
})
