import { LifeBuoy } from 'lucide-react'
import { ticketAddress, ticketBoardQueries, ticketCountQueries, ticketQueries } from '~/modules/support/services/ticket'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/customers/support', screen: () => import('./TicketsScreen').then((file) => file.TicketsScreen) },
    {
      path: '/customers/support/projects',
      screen: () => import('./projects/TicketProjectsScreen').then((file) => file.TicketProjectsScreen),
    },
    {
      path: '/customers/support/analytics',
      screen: () => import('./analytics/TicketAnalyticsScreen').then((file) => file.TicketAnalyticsScreen),
    },
    {
      path: '/customers/support/settings',
      screen: () => import('./settings/TicketSettingsScreen').then((file) => file.TicketSettingsScreen),
    },
    { path: '/customers/support/:id', screen: () => import('./ticket/TicketScreen').then((file) => file.TicketScreen) },
  ],
  navigation: [
    {
      section: 'customers',
      group: text('nav:service', 'Service'),
      order: 200,
      href: '/customers/support',
      icon: LifeBuoy,
      label: text('nav:tickets', 'Tickets'),
      permission: 'support',
      startsWide: 'only below',
      count: () => import('./TicketCount').then((file) => file.TicketCount),
    },
  ],
  create: [
    {
      order: 90,
      label: text('nav:ticket', 'Ticket'),
      action: text('nav:newTicket', 'New Ticket'),
      icon: LifeBuoy,
      href: '/customers/support?new',
      dialog: () => import('./NewTicketDialog').then((file) => file.NewTicketDialog),
      permission: 'support',
      permissionLevel: 'contribute',
    },
  ],
  parts: [
    {
      place: 'company panel',
      order: 40,
      permission: 'support',
      part: () => import('./CustomerTickets').then((file) => file.CompanyTickets),
    },
    {
      place: 'contact panel',
      order: 40,
      permission: 'support',
      part: () => import('./CustomerTickets').then((file) => file.ContactTickets),
    },
  ],
  connections: [
    {
      service: 'instagram',
      serves: text('ui-settings:services.instagram', 'Answers to customers who write there'),
      access: text('ui-settings:services.instagramAccess', 'Sends your answers to messages from customers'),
    },
  ],
  live: [
    { table: 'hub_support_tickets', lists: [...ticketQueries, ...ticketCountQueries, ...ticketBoardQueries] },
    { table: 'support_ticket_events', lists: ['support-ticket-detail'] },
  ],
  records: [{ kind: 'ticket', label: text('nav:ticket', 'Ticket'), icon: LifeBuoy, href: ticketAddress }],
})
