import { LifeBuoy } from 'lucide-react'
import { ticketAddress, ticketBoardQueries, ticketCountQueries, ticketQueries } from '~/shared/tickets/ticket'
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
    {
      path: '/customers/support/settings/:page',
      screen: () => import('./settings/TicketSettingsScreen').then((file) => file.TicketSettingsScreen),
    },
    {
      path: '/customers/support/groups/:id',
      screen: () => import('./groups/GroupScreen').then((file) => file.GroupScreen),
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
      keywords: text('places:tickets', 'support help desk service cases complaints customer questions'),
      appId: 'support',
      permission: 'support',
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
      appId: 'support',
      permission: 'support',
      permissionLevel: 'contribute',
    },
  ],
  actions: [
    {
      label: text('nav:reportToTeam', 'Report a problem to your team'),
      icon: LifeBuoy,
      run: async () => {
        const { openFeedback } = await import('~/shared/feedback/openFeedback')
        return () => openFeedback('feedback', 'team')
      },
    },
  ],
  parts: [
    {
      place: 'company panel',
      order: 64,
      appId: 'support',
      permission: 'support',
      permissionLevel: 'manage',
      part: () => import('./settings/CompanyAnswerTimes').then((file) => file.CompanyAnswerTimes),
    },
    {
      place: 'mail panel',
      order: 30,
      appId: 'support',
      permission: 'support',
      part: () => import('./inbox/TicketOfMail').then((file) => file.TicketOfMail),
    },
    {
      place: 'company panel',
      order: 40,
      appId: 'support',
      permission: 'support',
      part: () => import('./CustomerTickets').then((file) => file.CompanyTickets),
    },
    {
      place: 'contact panel',
      order: 40,
      appId: 'support',
      permission: 'support',
      part: () => import('./CustomerTickets').then((file) => file.ContactTickets),
    },
    {
      place: 'deal panel',
      order: 60,
      appId: 'support',
      permission: 'support',
      part: () => import('./CustomerTickets').then((file) => file.DealTickets),
    },
  ],
  connections: [
    {
      service: 'jira',
      serves: text('ui-settings:services.jira', 'Issues made from tickets'),
    },
  ],
  live: [
    { table: 'hub_support_tickets', lists: [...ticketQueries, ...ticketCountQueries, ...ticketBoardQueries] },
    { table: 'support_ticket_events', lists: ['support-ticket-detail'] },
    { table: 'support_ticket_links', lists: ['support-ticket-detail', 'support-project-summaries', 'support-tickets'] },
    { table: 'support_inbound_emails', lists: ['support-inbox', 'support-inbox-unread'] },
    { table: 'ticket_groups', lists: ['ticket-groups', ...ticketQueries, ...ticketBoardQueries] },
    { table: 'support_channels', lists: ['support-channels'] },
    { table: 'support_ciralo_jobs', lists: ['support-ticket-detail', 'ciralo-audit-log'] },
    { table: 'tenant_support_settings', lists: ['feedback-widget-config', 'support-settings'] },
  ],
  records: [{ kind: 'ticket', label: text('nav:ticket', 'Ticket'), icon: LifeBuoy, href: ticketAddress }],
})
