import { expect, it } from 'vitest'
import type { DesignVersion } from '~/shared/editor/versions/versions'
import { formatHistoryAge } from '~/modules/create/services/versions/formatHistoryAge'
import { countParts, historyEntries } from './historyEntry'

it.each([
  [4, 'just now'],
  [59, '59 s ago'],
  [90 * 60, '1 h ago'],
  [49 * 3600, '2 d ago'],
])('writes how long ago something was: %s seconds', (seconds, words) => {
  const t = (_: string, english: string, values?: { count: number }) => english.replace('{{count}}', `${values?.count}`)
  expect(formatHistoryAge(0, t, seconds * 1000)).toBe(words)
})

it('counts parts alike, whether a builder has opened the page or not', () => {
  const page = { id: 'a', name: '', slug: '', styles: [], html: '' }
  const opened = {
    type: 'wrapper',
    components: [{ tagName: 'p', components: [{ type: 'textnode' }] }, { type: 'image' }],
  }
  const count = (component: typeof opened | string) => countParts({ pages: [{ ...page, component }], styles: [] })
  expect([count('<p>A</p><img src="a">'), count(opened), count('')]).toEqual([2, 2, 0])
})

it('compares each state with the last one that was counted', () => {
  const version = (version_number: number, settings: DesignVersion['settings']): DesignVersion => ({
    version_number,
    project_type: 'website',
    content_storage_key: 'a',
    thumbnail_url: null,
    created_by: `${version_number}`,
    created_at: '2026-06-01T10:00:00Z',
    settings,
  })
  const entries = historyEntries([
    version(4, { parts: 9, name: 'Spring' }),
    version(3, null),
    version(2, { parts: 12 }),
  ])
  expect(entries.map(({ name, change }) => [name, change])).toEqual([
    ['Spring', -3],
    ['', undefined],
    ['', undefined],
  ])
})
