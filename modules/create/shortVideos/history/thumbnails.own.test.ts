import 'fake-indexeddb/auto'
import { renderHook, waitFor } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { forgetFilmsOf, keepFilm } from '~/modules/create/shortVideos/film/deviceFilms'
import { readStoredThumbnail } from '~/modules/create/shortVideos/film/thumbnailStore'
import { captureThumbnailFrame } from './captureThumbnailFrame'
import { useThumbnailCache } from './useThumbnailCache'

vi.mock('./captureThumbnailFrame', () => ({ captureThumbnailFrame: vi.fn() }))

it('shows the picture of the latest take, and keeps none of a post that is gone', async () => {
  const about = { postId: 'a', kind: 'film' as const, userId: 'me', workspaceId: 'w', headline: 'Kiln' }
  const { result } = renderHook(() => useThumbnailCache())
  for (const take of ['first', 'second']) {
    vi.mocked(captureThumbnailFrame).mockResolvedValue(take)
    await keepFilm(about, new Blob([take]))
    result.current.preloadThumbnails(['a'])
    await waitFor(() => expect(result.current.getThumbnail('a')).toBe(take))
  }
  expect(await readStoredThumbnail('a')).toMatchObject({ dataUrl: 'second' })
  await forgetFilmsOf('a')
  expect(result.current.getThumbnail('a')).toBeUndefined()
  expect(await readStoredThumbnail('a')).toBeUndefined()
})
