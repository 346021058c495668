import type { Database } from '~/packages/db/database.types'

/** Something that the people who run the platform tell its users. */
export type PlatformAnnouncement = Database['public']['Tables']['platform_announcements']['Row']

/** Where an announcement stands: in the strip above a page, among the news, or in place of the whole application. */
export type DisplayMode = 'banner' | 'notification' | 'site_down'

/** What decides whether a person is meant. */
export type AnnouncementAudience = {
  dismissedIds: ReadonlySet<string>
  sessionDismissedIds: ReadonlySet<string>
  /** How often each was shown to this person. */
  viewCounts?: ReadonlyMap<string, number>
  isAdmin: boolean
  role?: string | null
  workspaceId?: string | null
  /** Where their data is held. */
  region?: string | null
  /** Where their company is at home. Announcements name either of the two. */
  country?: string | null
  locale?: string | null
  pathname?: string
}

const fitsPath = (pattern: string, pathname: string) =>
  pattern === '*' ||
  (pattern.endsWith('/*')
    ? pathname.startsWith(pattern.slice(0, -2))
    : pathname === pattern || pathname.startsWith(`${pattern}/`))

/** An empty list of targets means everybody. */
const misses = (targets: string[] | null, fits: (target: string) => boolean) =>
  targets !== null && targets.length > 0 && !targets.some(fits)

function isFor(announcement: PlatformAnnouncement, audience: AnnouncementAudience): boolean {
  const { id, dismiss_policy, max_views } = announcement
  const { dismissedIds, sessionDismissedIds, viewCounts, isAdmin, pathname = '/' } = audience
  const regions = [audience.region, audience.country].flatMap((one) => one?.toLowerCase() || [])
  const locale = audience.locale?.toLowerCase() ?? ''
  const mostViews = max_views ?? (dismiss_policy === 'until_seen' ? 1 : Infinity)
  if (announcement.is_draft) return false
  if (dismiss_policy !== 'none' && dismissedIds.has(id)) return false
  if (dismiss_policy === 'session' && sessionDismissedIds.has(id)) return false
  if ((viewCounts?.get(id) ?? 0) >= mostViews) return false
  if (announcement.target_audience === 'admins' && !isAdmin) return false
  if (misses(announcement.target_roles, (role) => role === audience.role)) return false
  if (misses(announcement.target_workspace_ids, (workspace) => workspace === audience.workspaceId)) return false
  if (misses(announcement.target_regions, (one) => regions.includes(one.toLowerCase()))) return false
  if (misses(announcement.target_locales, (one) => locale !== '' && locale.startsWith(one.toLowerCase()))) return false
  return !misses(announcement.target_paths, (pattern) => fitsPath(pattern, pathname))
}

/** The announcements that a person is to see, in the order given. Whether it is time for them is another question. */
export function filterAnnouncements(
  announcements: PlatformAnnouncement[],
  audience: AnnouncementAudience,
): PlatformAnnouncement[] {
  return announcements.filter((announcement) => isFor(announcement, audience))
}

/** Whether it is time for an announcement within the minute that begins now: that often a page looks at the clock. */
export function isOnAir(
  { starts_at, ends_at }: Pick<PlatformAnnouncement, 'starts_at' | 'ends_at'>,
  now: Date,
): boolean {
  const time = now.getTime()
  return (!starts_at || Date.parse(starts_at) < time + 60_000) && (!ends_at || Date.parse(ends_at) > time)
}

/** With the policy "none" it would come back at once. */
export const canBeDismissed = ({ is_dismissible, dismiss_policy }: PlatformAnnouncement): boolean =>
  is_dismissible !== false && dismiss_policy !== 'none'
