import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/hr/meetings', screen: () => import('./AttendanceScreen').then((file) => file.AttendanceScreen) }],
  parts: [
    {
      place: 'hr overview',
      order: 40,
      part: () => import('./AttendanceCard').then((file) => file.AttendanceCard),
      permission: 'hr',
      permissionLevel: 'manage',
    },
  ],
  live: [
    {
      table: 'meeting_attendance_checks',
      lists: ['pending-meeting-attendance', 'meeting-attendance-reconciliation'],
    },
  ],
})
