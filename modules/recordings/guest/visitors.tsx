import { visitorPage } from '~/shared/nav/visitorPage'

export default visitorPage({
  address: '/p/r/',
  namespace: 'social',
  screen: () => import('./GuestFilm').then((file) => file.GuestFilm),
})
