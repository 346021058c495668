import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { localText, readJson, tabText } from '~/packages/db/textStore'
import type { Workspace } from '~/packages/core/workspace/workspacesData'
import type { PlatformAnnouncement } from './announcements'

const minute = 60_000
const sessionKey = 'zorvex:dismissed_announcements'
const storedKey = 'zorvex:announcements'

/** Those that are over are left out; those still to come are known before their time. */
async function readAnnouncements(userId: string, signal: AbortSignal) {
  const { data } = await backendClient
    .from('platform_announcements')
    .select('*, dismissals:announcement_dismissals(id), views:announcement_views(view_count)')
    .eq('is_draft', false)
    .or(`is_preview.eq.false,preview_user_id.eq.${userId}`)
    .or(`ends_at.is.null,ends_at.gt.${new Date().toISOString()}`)
    .order('priority', { ascending: false })
    .order('starts_at', { ascending: false })
    .limit(50)
    .abortSignal(signal)
    .throwOnError()
  return data
}

type Stored = { userId: string; readAt: number; rows: Awaited<ReturnType<typeof readAnnouncements>> }

const stored = (userId: string) => {
  const kept = readJson<Stored>(localText.get(storedKey))
  return kept?.userId === userId ? kept : undefined
}

const isDown = (rows: Stored['rows'] = []) => rows.some(({ display_mode }) => display_mode === 'site_down')

/** The browser remembers them, so that a strip stands above the page from the start and pushes nothing down later. */
export function announcementsQuery(userId: string) {
  return queryOptions({
    queryKey: ['announcements', userId],
    queryFn: async ({ signal }) => {
      const rows = await readAnnouncements(userId, signal)
      localText.set(storedKey, JSON.stringify({ userId, readAt: Date.now(), rows } satisfies Stored))
      return rows
    },
    initialData: () => stored(userId)?.rows,
    initialDataUpdatedAt: () => stored(userId)?.readAt,
    enabled: userId !== '',
    // During an outage every new page asks at once whether it is over, and an open one every minute.
    staleTime: ({ state }) => (isDown(state.data) ? 0 : 5 * minute),
    refetchInterval: ({ state }) => (isDown(state.data) ? minute : 5 * minute),
  })
}

const countryKey = 'zorvex:announcements-country'
type KeptCountry = { workspaceId: string; country: string }

/**
 * Where a company is at home, else where the browser is. The list of all countries is fetched only where an announcement is
 * for some of them. The browser remembers the answer, so that such a strip is there from the start, too.
 */
export function countryQuery(workspace: Workspace | null) {
  const workspaceId = workspace?.id ?? ''
  return queryOptions({
    queryKey: ['announcements-country', workspaceId, workspace?.updated_at],
    queryFn: async () => {
      const [{ countryOfWorkspace }, { browserCountry }] = await Promise.all([
        import('~/packages/core/workspace/countryOfWorkspace'),
        import('~/packages/core/countries'),
      ])
      const country = countryOfWorkspace(workspace) ?? browserCountry()
      localText.set(countryKey, JSON.stringify({ workspaceId, country } satisfies KeptCountry))
      return country
    },
    initialData: () => {
      const kept = readJson<KeptCountry>(localText.get(countryKey))
      return kept?.workspaceId === workspaceId ? kept.country : undefined
    },
    initialDataUpdatedAt: 0,
    staleTime: 24 * 60 * minute,
  })
}

export const sessionDismissals = (): string[] => readJson<string[]>(tabText.get(sessionKey)) ?? []

/** Those that may come back with the next session are remembered only by the tab. */
export async function dismissAnnouncement({ id, dismiss_policy }: PlatformAnnouncement): Promise<void> {
  localText.remove(storedKey)
  if (dismiss_policy === 'session') {
    tabText.set(sessionKey, JSON.stringify([...sessionDismissals(), id]))
    return
  }
  const rows = backendClient.from('announcement_dismissals')
  await rows
    .upsert({ announcement_id: id }, { onConflict: 'announcement_id,user_id', ignoreDuplicates: true })
    .throwOnError()
}

const recorded = new Set<string>()

/** Counts once a page load that an announcement was shown. The next load knows it from the start. */
export function recordAnnouncementView(id: string): void {
  if (recorded.has(id)) return
  recorded.add(id)
  const kept = readJson<Stored>(localText.get(storedKey))
  const rows = kept?.rows.map((row) =>
    row.id === id ? { ...row, views: [{ view_count: (row.views[0]?.view_count ?? 0) + 1 }] } : row,
  )
  if (kept && rows) localText.set(storedKey, JSON.stringify({ ...kept, rows }))
  void backendClient.rpc('record_announcement_view', { p_announcement_id: id }).then()
}
