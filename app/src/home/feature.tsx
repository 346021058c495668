import { Sun } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/home', screen: () => import('./HomeScreen').then((file) => file.HomeScreen) }],
  navigation: [{ section: 'home', order: 10, href: '/home', icon: Sun, label: text('nav:today', 'Today') }],
})
