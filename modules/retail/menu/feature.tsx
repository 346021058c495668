/*
 * Registers the menu screen under its route and in the retail navigation; the screen is imported
 * by a function, and route and href must name the same path.
 */
import { UtensilsCrossed } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/retail/menu', screen: () => import('./MenuScreen').then((file) => file.MenuScreen) }],
  navigation: [
    {
      section: 'retail',
      group: text('nav:manageShop', 'Manage'),
      order: 100,
      href: '/retail/menu',
      icon: UtensilsCrossed,
      label: text('nav:shopMenu', 'Menu'),
      keywords: text('places:shopMenu', 'dishes food drinks prices articles'),
      appId: 'epos',
      permission: 'retail',
    },
  ],
})
