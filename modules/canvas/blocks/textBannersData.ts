import { queryOptions, useQuery } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { withFreshMedia } from '~/shared/drawing/media/withMediaAddresses'
import { storedElements, type SavedBlock } from './savedBlocksData'

/** A ready-made block that the platform offers to everyone. */
export type StockTextBanner = SavedBlock

const stockTextBannersQuery = queryOptions({
  queryKey: ['stock-text-banners'],
  staleTime: 5 * 60_000,
  queryFn: async ({ signal }): Promise<StockTextBanner[]> => {
    const { data } = await backendClient
      .from('stock_text_banners')
      .select('id, name, content, width, height, tags')
      .eq('is_active', true)
      .order('sort_order')
      .abortSignal(signal)
      .throwOnError()
    return withFreshMedia(data.map(({ content, ...block }) => ({ ...block, elements: storedElements(content) })))
  },
})

export const useStockTextBanners = () => useQuery(stockTextBannersQuery)
