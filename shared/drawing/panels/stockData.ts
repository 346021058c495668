import { infiniteQueryOptions } from '@tanstack/react-query'
import { callFunction, type FunctionAnswer } from '~/packages/db/callFunction'

type Found = FunctionAnswer<'pexels-search'>
export type StockPhoto = Found['photos'][number]
export type StockVideo = Found['videos'][number]

/** In the words of the provider. */
export type StockFilter = {
  orientation?: 'landscape' | 'portrait' | 'square'
  color?: string
  size?: 'large' | 'medium' | 'small'
}

const perPage = 30

export const stockQuery = (type: 'photos' | 'videos', words: string, { color, ...filters }: StockFilter = {}) =>
  infiniteQueryOptions({
    queryKey: ['stock', type, words, filters, type === 'photos' && color],
    staleTime: 30 * 60_000,
    initialPageParam: 1,
    queryFn: ({ pageParam: page }) => {
      const narrowed = { ...filters, ...(type === 'photos' && { color }) }
      return callFunction('pexels-search', { type, query: words, page, per_page: perPage, ...narrowed })
    },
    getNextPageParam: ({ total_results }, pages) =>
      pages.length * perPage < total_results ? pages.length + 1 : undefined,
  })

/** In a good size, where there is one. */
export const videoFile = ({ video_files: files }: StockVideo): string | undefined =>
  (files.find(({ quality }) => quality === 'hd') ?? files[0])?.link

/** What was found in stock, ready to become a clip. */
export type StockMediaItem = {
  id: string
  type: 'video' | 'image' | 'audio'
  name: string
  src: string
  thumbnailSrc?: string
  /** In ms. */
  duration?: number
  metadata: { width?: number; height?: number; source: 'pexels' | 'pixabay' }
}

/** The one whose length is nearest to the wanted one, else the first. */
export async function searchStockVideo(query: string, wanted?: number): Promise<StockMediaItem | null> {
  const { videos } = await callFunction('pexels-search', { query, type: 'videos', per_page: 5 })
  const distance = ({ duration }: { duration: number }) => (wanted ? Math.abs(duration * 1000 - wanted) : 0)
  const [video] = videos.toSorted((first, second) => distance(first) - distance(second))
  const ofQuality = (quality: string) =>
    video?.video_files.find((file) => file.quality === quality && file.file_type === 'video/mp4')
  const file = ofQuality('hd') ?? ofQuality('sd') ?? video?.video_files[0]
  if (!video || !file?.link) return null
  return {
    id: `pexels_${video.id}_${Date.now()}`,
    type: 'video',
    name: `Pexels Video ${video.id}`,
    src: file.link,
    thumbnailSrc: video.image,
    duration: video.duration * 1000,
    metadata: { width: file.width, height: file.height, source: 'pexels' },
  }
}

export async function searchStockImage(query: string): Promise<StockMediaItem | null> {
  const { photos } = await callFunction('pexels-search', { query, type: 'photos', per_page: 5 })
  const [photo] = photos
  if (!photo) return null
  const { id, alt, src, width, height } = photo
  return {
    id: `pexels_image_${id}_${Date.now()}`,
    type: 'image',
    name: alt || `Pexels ${id}`,
    src: src.large2x ?? src.large,
    thumbnailSrc: src.medium,
    metadata: { width, height, source: 'pexels' },
  }
}

export async function searchStockMusic(query: string): Promise<StockMediaItem | null> {
  const { hits } = await callFunction('pixabay-audio-search', { query, per_page: 5 })
  const [hit] = hits
  if (!hit) return null
  return {
    id: `pixabay_audio_${hit.id}_${Date.now()}`,
    type: 'audio',
    name: hit.title || `Track ${hit.id}`,
    src: hit.audio_url,
    duration: hit.duration * 1000,
    metadata: { source: 'pixabay' },
  }
}
