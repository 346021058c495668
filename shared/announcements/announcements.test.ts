import { expect, it } from 'vitest'
import { filterAnnouncements, isOnAir, type AnnouncementAudience, type PlatformAnnouncement } from './announcements'
import { buildPreviewAnnouncement } from './buildPreviewAnnouncement'

const now = '2026-05-14T08:00:00Z'
const announcement = (fields: Partial<PlatformAnnouncement>) => buildPreviewAnnouncement({ id: 'a', ...fields }, now)
const member: AnnouncementAudience = {
  now: new Date(now),
  isAdmin: false,
  role: 'editor',
  workspaceId: 'w1',
  region: 'EU-West',
  locale: 'nb-NO',
  pathname: '/customers/deals',
}
const dismissed = { dismissedIds: new Set(['a']) }
const put = { sessionDismissedIds: new Set(['a']) }
const seen = (times: number) => ({ viewCounts: new Map([['a', times]]) })

it.each<[Partial<PlatformAnnouncement>, Partial<AnnouncementAudience>, boolean]>([
  [{ is_draft: true }, {}, false],
  [{}, dismissed, false],
  [{}, put, true],
  [{ dismiss_policy: 'none' }, dismissed, true],
  [{ dismiss_policy: 'session' }, put, false],
  [{ dismiss_policy: 'until_seen' }, {}, true],
  [{ dismiss_policy: 'until_seen' }, seen(1), false],
  [{ dismiss_policy: 'until_seen', max_views: 3 }, seen(2), true],
  [{ max_views: 3 }, seen(3), false],
  [{ max_views: 3, display_mode: 'site_down' }, seen(3), true],
  [{ target_audience: 'admins' }, {}, false],
  [{ target_audience: 'admins' }, { isAdmin: true }, true],
  [{ target_roles: [] }, { role: null }, true],
  [{ target_roles: ['viewer'] }, {}, false],
  [{ target_roles: ['viewer'] }, { role: null }, false],
  [{ target_workspace_ids: ['w2'] }, {}, false],
  [{ target_regions: ['eu-west'] }, {}, true],
  [{ target_regions: ['eu-west'] }, { region: '' }, false],
  [{ target_regions: ['no'] }, {}, false],
  [{ target_regions: ['no'] }, { country: 'NO' }, true],
  [{ ends_at: '2026-05-14T07:00:00Z' }, {}, false],
  [{ target_locales: ['nb-no'] }, {}, true],
  [{ target_locales: ['n'] }, {}, true],
  [{ target_locales: ['nb-no'] }, { locale: 'nb' }, false],
  [{ target_locales: ['n'] }, { locale: null }, false],
  [{ target_paths: ['/*'] }, {}, true],
  [{ target_paths: ['/customers/*'] }, { pathname: '/customers' }, true],
  [{ target_paths: ['/custom/*'] }, {}, true],
  [{ target_paths: ['/custom'] }, {}, false],
  [{ target_paths: ['/customers'] }, {}, true],
])('shows %o to a member with %o: %s', (fields, audience, isShown) => {
  expect(filterAnnouncements([announcement(fields)], { ...member, ...audience })).toHaveLength(isShown ? 1 : 0)
})

it('leaves aside where announcements are read again what does not matter there', () => {
  const old = announcement({ max_views: 1, target_paths: ['/files'], ends_at: '2026-05-13T08:00:00Z' })
  const reader = { ...member, ...dismissed, ...seen(1) }
  expect(filterAnnouncements([old], reader, 'pages', 'views', 'dismissals', 'end')).toEqual([old])
  const forAdmins = { ...old, target_audience: 'admins' }
  expect(filterAnnouncements([forAdmins], reader, 'pages', 'views', 'dismissals', 'end')).toEqual([])
})

it.each([
  ['2026-05-14T08:00:59Z', null, true],
  ['2026-05-14T08:01:00Z', null, false],
  ['2026-05-13T08:00:00Z', '2026-05-14T08:00:00Z', false],
])('announces from %s to %s', (starts_at, ends_at, isShown) => {
  expect(isOnAir(announcement({ starts_at, ends_at }), new Date(now))).toBe(isShown)
})
