import { PartyPopper } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/create/social/events', screen: () => import('./EventsScreen').then((file) => file.EventsScreen) },
    { path: '/create/social/create', screen: () => import('./NewEventScreen').then((file) => file.NewEventScreen) },
    { path: '/create/social/event/:code', screen: () => import('./EventScreen').then((file) => file.EventScreen) },
    { path: '/create/social/join', screen: () => import('./ToJoinPage').then((file) => file.ToJoinPage) },
    {
      path: '/create/social/moderate/:eventId',
      screen: () => import('./ModerateScreen').then((file) => file.ModerateScreen),
    },
    {
      path: '/create/social/settings/:eventId',
      screen: () => import('./EventSettingsScreen').then((file) => file.EventSettingsScreen),
    },
    { path: '/create/social/tips', screen: () => import('./TipsScreen').then((file) => file.TipsScreen) },
  ],
  navigation: [
    {
      section: 'create',
      order: 100,
      href: '/create/social/events',
      activePrefixes: [
        '/create/social/create',
        '/create/social/event',
        '/create/social/moderate',
        '/create/social/settings',
        '/create/social/tips',
      ],
      icon: PartyPopper,
      label: text('nav:events', 'Events'),
      description: text('nav:eventsDesc', 'Guests add photos from their phones'),
      keywords: text('nav:eventsWords', 'party conference photo wall guests live guestbook polls'),
      appId: 'events',
      permission: 'create',
      count: () => import('./EventCount').then((file) => file.EventCount),
    },
  ],
  areas: [{ href: '/create/social/join', label: text('nav:joinEvent', 'Join an event'), isOpenToAll: true }],
  live: [
    { table: 'social_events', lists: ['social-events', 'social-event-board'] },
    { table: 'social_event_photos', lists: ['social-event-photos', 'social-event-board', 'social-events'] },
    { table: 'social_event_entries', lists: ['social-event-entries', 'social-event-board'] },
  ],
})
