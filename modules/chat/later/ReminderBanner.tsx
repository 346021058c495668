import { useQuery } from '@tanstack/react-query'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { dueRemindersQuery } from './reminderData'

const DueReminders = promptPart(() => import('./DueReminders').then((file) => file.DueReminders))

/** Brings messages back on whatever page one is. */
export function ReminderBanner() {
  const { data = [] } = useQuery(dueRemindersQuery(useUserId(), useWorkspaceId()))
  return data.length > 0 && <DueReminders reminders={data} />
}
