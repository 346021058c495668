import { visitorPage } from '~/shared/nav/visitorPage'

export default visitorPage({
  address: '/p/preferences/',
  namespace: 'preferences',
  screen: () => import('./preferences/PreferencesPage').then((file) => file.PreferencesPage),
})
