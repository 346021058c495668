import { Timer } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

/** Lists that ask which meetings stand in nobody's hours yet. */
const loggedMeetings = ['ops-linked-meetings', 'pending-meeting-attendance', 'meeting-attendance-reconciliation']

export default feature({
  routes: [
    { path: '/hr/time', screen: () => import('./week/OwnTimeScreen').then((file) => file.OwnTimeScreen) },
    { path: '/hr/time/team', screen: () => import('./team/TeamTimeScreen').then((file) => file.TeamTimeScreen) },
    { path: '/hr/time/reports', screen: () => import('./reports/ReportsScreen').then((file) => file.ReportsScreen) },
    { path: '/hr/time/review', screen: () => import('./review/ReviewScreen').then((file) => file.ReviewScreen) },
    {
      path: '/hr/time/self-report',
      screen: () => import('./selfReport/SelfReportScreen').then((file) => file.SelfReportScreen),
    },
    {
      path: '/hr/time/self-report/:id',
      screen: () => import('./selfReport/SavedReportScreen').then((file) => file.SavedReportScreen),
    },
  ],
  // The pages of HR are closed to most people. These show each person what they may see.
  areas: [{ href: '/hr/time', label: text('nav:myTime', 'My time'), appId: 'time-attendance', isOpenToAll: true }],
  navigation: [
    {
      section: 'operations',
      group: text('nav:people', 'People'),
      order: 220,
      href: '/hr/time',
      icon: Timer,
      label: text('nav:myTime', 'My time'),
      keywords: text('places:myTime', 'timesheet timesheets hours clock in timer track time overtime'),
      description: text('nav:myTimeHint', 'Record your hours, and see where the time went'),
      appId: 'time-attendance',
    },
  ],
  records: [{ kind: 'timesheet', label: text('time:handedIn', 'Hours'), icon: Timer, href: () => '/hr/time/review' }],
  parts: [
    {
      place: 'top bar',
      order: 5,
      appId: 'time-attendance',
      part: () => import('./timer/TimerButton').then((file) => file.TimerButton),
    },
    {
      place: 'my hr',
      order: 5,
      appId: 'time-attendance',
      part: () => import('./timer/TimerCard').then((file) => file.TimerCard),
    },
    { place: 'hours approval', order: 10, part: () => import('./review/AskedHours').then((file) => file.AskedHours) },
  ],
  connections: [{ service: 'jira', serves: text('time:jira', 'Working time on its issues') }],
  log: {
    time_entry_corrected: text('time:log.corrected', 'Hours corrected'),
    time_entry_deleted: text('time:log.deleted', 'Hours deleted'),
    clock_in_started: text('time:log.startedAnyway', 'Timer started after a warning'),
    clock_in_rejected: text('time:log.notStarted', 'The timer did not start'),
  },
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  live: [
    { table: 'time_entries', lists: ['running-timer', 'time-entries', 'time-sums', ...loggedMeetings] },
    { table: 'mail_calendar_events', lists: ['ops-linked-meetings'] },
    { table: 'timesheet_submissions', lists: ['timesheets'] },
    { table: 'employee_improvement_reports', lists: ['self-reports'] },
    { table: 'overtime_rules', lists: ['overtime-rules'] },
    { table: 'employees', lists: ['time-people'] },
    { table: 'hub_tasks', lists: ['time-output', 'my-project-tasks-for-time-entry'] },
    { table: 'external_issues', lists: ['external-issues'] },
  ],
  setup: [
    {
      id: 'hours',
      isPersonal: true,
      after: 'employed',
      order: 72,
      title: text('common:home.checklist.steps.hours.title', 'Record your first hours'),
      description: text(
        'common:home.checklist.steps.hours.description',
        'Start the clock, or write them down at the end of the day',
      ),
      href: '/hr/time',
    },
  ],
})
