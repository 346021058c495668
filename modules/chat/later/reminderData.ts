import { frameQuery } from '~/packages/core/workspace/frameAnswer'
import { backendClient } from '~/packages/db/backendClient'

/** Messages that somebody wanted to come back to by now, until they are done with them here or in Catch Up; the first one first. */
export const dueRemindersQuery = (userId: string, workspaceId: string) =>
  frameQuery(
    'reminders',
    // Read anew with all other news.
    ['omnar-notifications', userId, 'reminders', workspaceId],
    () =>
      backendClient
        .from('notifications')
        .select('id, message, link, details, created_at')
        .match({ user_id: userId, workspace_id: workspaceId, type: 'chat_reminder', is_read: false })
        .order('created_at')
        .limit(100),
    { workspaceId },
  )

export type DueReminder = Awaited<ReturnType<NonNullable<ReturnType<typeof dueRemindersQuery>['queryFn']>>>[number]

export async function finishReminder(id: string): Promise<void> {
  const values = { is_read: true, read_at: new Date().toISOString() }
  await backendClient.from('notifications').update(values).eq('id', id).throwOnError()
}
