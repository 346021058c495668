import type { Database } from '~/packages/db/database.types'

/** Something that the people who run the platform tell its users. */
export type PlatformAnnouncement = Database['public']['Tables']['platform_announcements']['Row']

/** Where an announcement stands: in the strip above a page, among the news, or in place of the whole application. */
export type DisplayMode = 'banner' | 'notification' | 'site_down'

/** What decides whether a person is meant. */
export type AnnouncementAudience = {
  /** The minute that has begun. */
  now: Date
  dismissedIds?: ReadonlySet<string>
  sessionDismissedIds?: ReadonlySet<string>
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

/** What says for whom and until when an announcement is. */
export type Announced = Omit<
  PlatformAnnouncement,
  'content' | 'cta_text' | 'cta_url' | 'image_url' | 'video_url' | 'background_color' | 'text_color'
>

/** What may not matter where announcements are kept to be read again. */
export type Aside = 'pages' | 'views' | 'dismissals' | 'end'

const fitsPath = (pattern: string, pathname: string) =>
  pattern === '*' ||
  (pattern.endsWith('/*')
    ? pathname.startsWith(pattern.slice(0, -2))
    : pathname === pattern || pathname.startsWith(`${pattern}/`))

/** An empty list of targets means everybody. */
const misses = (targets: string[] | null, fits: (target: string) => boolean) =>
  targets !== null && targets.length > 0 && !targets.some(fits)

function isFor(announcement: Announced, audience: AnnouncementAudience, aside: Aside[]): boolean {
  const { id, dismiss_policy, max_views, display_mode } = announcement
  const { dismissedIds, sessionDismissedIds, viewCounts, isAdmin, pathname = '/' } = audience
  const regions = [audience.region, audience.country].flatMap((one) => one?.toLowerCase() || [])
  const locale = audience.locale?.toLowerCase() ?? ''
  const mostViews = max_views ?? (dismiss_policy === 'until_seen' ? 1 : Infinity)
  // An outage lasts until it is over, however often somebody looks.
  const isCounted = !aside.includes('views') && display_mode !== 'site_down'
  if (announcement.is_draft) return false
  if (!isOnAir(aside.includes('end') ? { ...announcement, ends_at: null } : announcement, audience.now)) return false
  if (!aside.includes('dismissals')) {
    if (dismiss_policy !== 'none' && dismissedIds?.has(id)) return false
    if (dismiss_policy === 'session' && sessionDismissedIds?.has(id)) return false
  }
  if (isCounted && (viewCounts?.get(id) ?? 0) >= mostViews) return false
  if (announcement.target_audience === 'admins' && !isAdmin) return false
  if (misses(announcement.target_roles, (role) => role === audience.role)) return false
  if (misses(announcement.target_workspace_ids, (workspace) => workspace === audience.workspaceId)) return false
  if (misses(announcement.target_regions, (one) => regions.includes(one.toLowerCase()))) return false
  if (misses(announcement.target_locales, (one) => locale !== '' && locale.startsWith(one.toLowerCase()))) return false
  return aside.includes('pages') || !misses(announcement.target_paths, (pattern) => fitsPath(pattern, pathname))
}

/** The announcements that a person is to see now, in the order given. Each place leaves `aside` what does not matter there. */
export function filterAnnouncements<One extends Announced>(
  announcements: One[],
  audience: AnnouncementAudience,
  ...aside: Aside[]
): One[] {
  return announcements.filter((announcement) => isFor(announcement, audience, aside))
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
