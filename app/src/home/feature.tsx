import { Sun } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/home', screen: () => import('./ArrivalScreen').then((file) => file.ArrivalScreen) }],
  navigation: [{ section: 'home', order: 10, href: '/home', icon: Sun, label: text('nav:today', 'Today') }],
})
