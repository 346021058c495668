import { CalendarDays } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/intelligence/calendar',
      screen: () => import('./CalendarScreen').then((file) => file.CalendarScreen),
    },
  ],
  navigation: [
    {
      section: 'mail',
      order: 20,
      href: '/intelligence/calendar',
      isBasic: true,
      icon: CalendarDays,
      label: text('nav:calendar', 'Calendar'),
      keywords: text('places:calendar', 'events appointments meetings webinars agenda schedule availability'),
      appId: 'email',
      panel: () => import('./CalendarPanel').then((file) => file.CalendarPanel),
    },
  ],
  parts: [
    {
      place: 'catch up items',
      order: 20,
      appId: 'email',
      part: () => import('./EventsInCatchUp').then((file) => file.EventsInCatchUp),
    },
  ],
  live: [
    { table: 'mail_calendar_events', lists: ['calendar-events', 'calendar-members', 'catch-up', 'crm-counts'] },
    { table: 'mail_calendar_event_invitees', lists: ['calendar-events', 'catch-up', 'crm-counts'] },
    { table: 'calendar_events', lists: ['unified-calendar'] },
    { table: 'hub_calendar_events', lists: ['unified-calendar'] },
  ],
})
