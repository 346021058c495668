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
