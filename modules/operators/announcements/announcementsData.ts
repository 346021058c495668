import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { requireChanged } from '~/shared/records/requireChanged'
import type { formToRow } from './announcementForm'

const mostShown = 500

/** What the platform has told people, the newest first, with how often it was seen. */
export const announcementsQuery = queryOptions({
  queryKey: ['platform-announcements'],
  queryFn: async ({ signal }) => {
    const rows = backendClient.from('platform_announcements').select('*').order('created_at', { ascending: false })
    const [{ data }, reach] = await Promise.all([
      rows.limit(mostShown).abortSignal(signal).throwOnError(),
      // Without the counts the list is still worth having.
      backendClient.rpc('announcement_reach').abortSignal(signal),
    ])
    const counts = new Map(reach.data?.map((one) => [one.announcement_id, one]))
    return data.map((row) => ({
      ...row,
      view_count: counts.get(row.id)?.view_count ?? 0,
      dismissal_count: counts.get(row.id)?.dismissal_count ?? 0,
    }))
  },
})

export type ListedAnnouncement = Awaited<ReturnType<NonNullable<typeof announcementsQuery.queryFn>>>[number]

export const announcementQuery = (id: string) =>
  backendQuery(['platform-announcements', id], () =>
    backendClient.from('platform_announcements').select('*').eq('id', id),
  )

type Saved = ReturnType<typeof formToRow> & { is_draft: boolean }

/** Stores an announcement, and answers its id. The id of a new one is known before, so that a second try makes no second one. */
export async function saveAnnouncement(id: string, isNew: boolean, row: Saved): Promise<string> {
  const rows = backendClient.from('platform_announcements')
  if (isNew) await rows.upsert({ id, ...row }).throwOnError()
  else requireChanged((await rows.update(row).eq('id', id).select('id').throwOnError()).data)
  return id
}
