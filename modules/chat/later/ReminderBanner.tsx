import { useQuery } from '@tanstack/react-query'
import { matchPath, useLocation } from 'react-router'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useFeatures } from '~/shared/nav/featureContext'
import { dueRemindersQuery } from './reminderData'

const DueReminders = promptPart(() => import('./DueReminders').then((file) => file.DueReminders))
const FloatingReminders = promptPart(() => import('./FloatingReminders').then((file) => file.FloatingReminders))

const useDueReminders = () => useQuery(dueRemindersQuery(useUserId(), useWorkspaceId())).data ?? []

/** Brings messages back on whatever page one is. */
export function ReminderBanner() {
  const reminders = useDueReminders()
  return reminders.length > 0 && <DueReminders reminders={reminders} />
}

/** Editors and other pages with a frame of their own have no place for banners. */
export function ReminderInOwnFrame() {
  const reminders = useDueReminders()
  const { pathname } = useLocation()
  const { routes } = useFeatures()
  const isWanted =
    reminders.length > 0 && routes.some(({ path, hasOwnFrame }) => hasOwnFrame && matchPath(path, pathname))
  return isWanted && <FloatingReminders reminders={reminders} />
}
