import { expect, it } from 'vitest'
import { filterAnnouncements } from '~/shared/announcements/announcements'
import { buildPreviewAnnouncement } from '~/shared/announcements/buildPreviewAnnouncement'
import { announcementToForm, formToRow, stateOfAnnouncement } from './announcementForm'

const now = new Date('2026-05-14T20:00:00Z')

it('keeps the moments that were chosen, and begins at once without one', () => {
  const form = announcementToForm()
  expect(formToRow(form, now)).toMatchObject({ starts_at: now.toISOString(), ends_at: null })
  const row = formToRow({ ...form, startDay: '2026-05-14', startTime: '22:00', endDay: '2026-05-15' }, now)
  expect(row.starts_at).toBe(new Date('2026-05-14T22:00').toISOString())
  const again = announcementToForm(buildPreviewAnnouncement(row))
  expect(formToRow(again, now)).toEqual(row)
  expect(stateOfAnnouncement({ ...row, is_draft: false }, new Date('2026-05-14T00:00'))).toBe('planned')
  expect(stateOfAnnouncement({ ...row, is_draft: false }, new Date('2026-05-15T23:00'))).toBe('live')
  expect(stateOfAnnouncement({ ...row, is_draft: false }, new Date('2026-05-16T00:00'))).toBe('over')
})

it('reaches administrators in Norway, and nobody else', () => {
  const row = formToRow({ ...announcementToForm(), target_audience: 'admins', target_regions: [' NO ', ''] }, now)
  const all = [buildPreviewAnnouncement(row)]
  const person = { now, region: 'us-east' }
  const reached = [
    { isAdmin: true, country: 'NO' },
    { isAdmin: true, country: 'SE' },
    { isAdmin: false, country: 'NO' },
  ].map((one) => filterAnnouncements(all, { ...person, ...one }).length)
  expect(reached).toEqual([1, 0, 0])
})
