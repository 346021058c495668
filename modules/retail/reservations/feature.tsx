import { CalendarCheck } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/retail/reservations',
      screen: () => import('./ReservationsScreen').then((file) => file.ReservationsScreen),
    },
  ],
  navigation: [
    {
      section: 'retail',
      order: 50,
      href: '/retail/reservations',
      icon: CalendarCheck,
      label: text('nav:reservations', 'Reservations'),
      keywords: text('places:reservations', 'book a table guests waiting list'),
      appId: 'kitchen-tables',
      permission: 'retail',
    },
  ],
})
