import { automationApp } from '~/backend/server/automations/automationApp'

/** The job `start-scheduled-automation` starts these. */
export default automationApp({
  name: 'Time',
  icon: 'clock',
  order: 5,
  triggers: { scheduled: { name: 'At a certain time', text: 'Every hour, day, week or month', icon: 'clock' } },
})
