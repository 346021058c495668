import { text } from '~/packages/core/text'
import type { Kinds } from '~/packages/core/notices/sayNotice'

export default {
  // People write what their automations tell.
  automation: { titles: [] },
  automation_stopped: {
    titles: [text('notices:automationStopped', '“{{name}}” was stopped')],
    details: [text('notices:automationWhy', 'Open it to see why')],
  },
  task_: {
    titles: [
      text('notices:taskGiven', '{{name}} gave you a task'),
      text('notices:taskForGroup', '{{name}} asks your group for something'),
      text('notices:taskDue', 'A task is due soon'),
      text('notices:taskLater', 'You wanted to be reminded of this task'),
      text('notices:taskLate', '{{name}} is late with a task'),
      text('notices:taskReport', 'This task asks for a report'),
      text('notices:tasksHandedOn', '{{name}} has left, and you have their open tasks now'),
    ],
  },
  work_request_: {
    titles: [
      text('notices:requestApproval', '{{name}} needs your approval'),
      text('notices:requestNew', '{{name}} asks you for something'),
      text('notices:requestApproved', '{{name}} approved your request'),
      text('notices:requestDeclined', '{{name}} declined your request'),
      text('notices:requestWaiting', 'A request is waiting for you'),
      text('notices:requestPassed', '{{name}} passed a request on to you'),
      text('notices:requestBegun', '{{name}} works on your request'),
      text('notices:requestDone', '{{name}} finished your request'),
    ],
  },
} satisfies Kinds
