import { expect, it } from 'vitest'
import { groupPostsByDay, rowsOfDays, sortPosts, type HistoryPost } from './history'
import { oldestAbove } from '~/modules/create/shortVideos/film/thumbnailStore'

const post = (id: string, about: Partial<HistoryPost> = {}): HistoryPost => ({
  id,
  headline: id,
  caption: null,
  hashtags: [],
  content_type: 'video',
  status: 'pending',
  cloud_video_url: null,
  cloud_thumbnail_url: null,
  updated_at: '2026-03-05T12:00:00',
  picture: null,
  captioned: null,
  ...about,
})

it('takes what somebody has begun to make for a draft, until it is shared', () => {
  const posts = [
    post('idea'),
    post('film', { cloud_video_url: 'a/b/video.mp4' }),
    post('here'),
    post('picture', { content_type: 'static', picture: 'w/x/slide-1.jpg' }),
    post('out', { status: 'shared', cloud_video_url: 'a/c/video.mp4' }),
  ]
  const sorted = Object.entries(sortPosts(posts, new Set(['here', 'out'])))
  expect(Object.fromEntries(sorted.map(([filter, found]) => [filter, found.map(({ id }) => id).join(' ')]))).toEqual({
    all: 'idea film here picture out',
    shared: 'out',
    draft: 'film here picture',
    pending: 'idea',
    video: 'idea film here out',
    static: 'picture',
  })
})

it('groups posts by local days, and tells two years apart', () => {
  const now = new Date('2026-03-06T00:10:00')
  const at = (updated_at: string | null) => ({ updated_at })
  const days = groupPostsByDay(
    ['2025-03-05T08:00:00', '2026-03-05T23:59:00', '2026-03-06T00:01:00', null, 'March 1', '2026-03-03T08:00:00'].map(
      at,
    ),
    { today: 'Today', yesterday: 'Yesterday', language: 'en' },
    now,
  )
  expect(days.map(({ label, posts }) => [label, posts.length])).toEqual([
    ['Today', 3],
    ['Yesterday', 1],
    ['March 3', 1],
    ['March 5, 2025', 1],
  ])
})

it('gives each row of the days its place', () => {
  const { rows, height } = rowsOfDays([{ label: 'Today', posts: ['a', 'b', 'c'].map((id) => ({ id })) }], 2, 300)
  expect(rows.map(({ key, top }) => [key, top])).toEqual([
    ['Today', 0],
    ['a', 44],
    ['c', 344],
  ])
  expect(height).toBe(644)
})

it('drops the pictures that were stored first', () => {
  const all = [3, 1, 2].map((updatedAt) => ({ id: `${updatedAt}`, dataUrl: '', updatedAt }))
  expect(oldestAbove(all, 2).map(({ id }) => id)).toEqual(['1'])
  expect([oldestAbove(all, 0), oldestAbove(all, 5)]).toEqual([[], []])
})
