import { infiniteQueryOptions } from '@tanstack/react-query'
import { callFunction } from '~/packages/db/callFunction'

export type StockPhoto = {
  id: number
  width: number
  height: number
  alt: string
  photographer: string
  src: { large2x?: string; large: string; medium?: string }
}
export type StockVideo = {
  id: number
  width: number
  height: number
  /** In seconds. */
  duration: number
  image: string
  user?: { name: string }
  video_files: { quality: string | null; link?: string }[]
}
type Found = { isConnected: boolean; photos?: StockPhoto[]; videos?: StockVideo[]; total_results: number }

const perPage = 30

export const stockQuery = (type: 'photos' | 'videos', words: string) =>
  infiniteQueryOptions({
    queryKey: ['stock', type, words],
    staleTime: 30 * 60_000,
    initialPageParam: 1,
    queryFn: ({ pageParam: page }) =>
      callFunction<Found>('pexels-search', { type, query: words, page, per_page: perPage }),
    getNextPageParam: ({ total_results }, pages) =>
      pages.length * perPage < total_results ? pages.length + 1 : undefined,
  })

/** In a good size, where there is one. */
export const videoFile = ({ video_files: files }: StockVideo): string | undefined =>
  (files.find(({ quality }) => quality === 'hd') ?? files[0])?.link
