import { CalendarDays } from 'lucide-react'
import { ownHrAddress, ownLeaveAddress } from '~/shared/people/employee'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/hr/leave', screen: () => import('./LeaveScreen').then((file) => file.LeaveScreen) },
    { path: '/ops/member/leave', screen: () => import('./OwnLeaveScreen').then((file) => file.OwnLeaveScreen) },
  ],
  navigation: [
    {
      section: 'operations',
      group: text('nav:people', 'People'),
      order: 210,
      href: '/hr/leave',
      icon: CalendarDays,
      label: text('nav:leave', 'Leave'),
      keywords: text('places:leave', 'vacation holiday holidays absence sick days off time off'),
      description: text('nav:leaveHint', 'Who is away when, and who waits for an answer'),
      appId: 'hr',
      permission: 'hr',
      permissionLevel: 'manage',
      instead: ownHrAddress,
    },
  ],
  records: [
    {
      kind: 'leave_request',
      label: text('nav:leave', 'Leave'),
      icon: CalendarDays,
      href: (id) => `${ownLeaveAddress}?leave=${id}`,
    },
  ],
  parts: [
    { place: 'my hr', order: 10, part: () => import('./WaitingForMe').then((file) => file.WaitingForMe) },
    { place: 'leave approval', order: 10, part: () => import('./OthersAway').then((file) => file.AskedLeave) },
    { place: 'hr waiting', order: 10, part: () => import('./WaitingForMe').then((file) => file.WaitingForMe) },
  ],
  log: {
    leave_request_created: text('leave:log.asked', 'Leave requested'),
    leave_request_approved: text('leave:log.granted', 'Leave approved'),
    leave_request_rejected: text('leave:log.refused', 'Leave rejected'),
    leave_request_cancelled: text('leave:log.takenBack', 'Leave cancelled'),
    leave_request_entered: text('leave:log.byManager', 'The leave is entered'),
  },
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  live: [
    {
      table: 'leave_requests',
      lists: [
        'leave-requests',
        'team-leave-requests',
        'leave-approval-log',
        'calendar-members',
        'assignee-leave',
        'nav-badge-counts',
      ],
    },
    { table: 'leave_allowances', lists: ['leave-allowances'] },
    { table: 'leave_policies', lists: ['leave-policies'] },
    { table: 'public_holidays', lists: ['public-holidays'] },
  ],
  setup: [
    {
      id: 'leave',
      isPersonal: true,
      after: 'employed',
      order: 74,
      title: text('common:home.checklist.steps.leave.title', 'Plan your time off'),
      description: text(
        'common:home.checklist.steps.leave.description',
        'See how many days you have, and ask for some',
      ),
      href: '/ops/member/leave',
    },
  ],
})
