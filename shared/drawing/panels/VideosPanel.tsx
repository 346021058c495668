import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Tabs } from '~/shared/ui/Tabs'
import { BrandPictures } from './BrandPictures'
import { StockPanel } from './StockPanel'
import { YoutubeLink } from './YoutubeLink'

/** Films from a stock provider, from the brand and by their address, where pictures have a panel of their own. */
export function VideosPanel({ workspaceId }: { workspaceId: string }) {
  const { t } = useTranslation('editor')
  const [source, setSource] = useState<'stock' | 'brand'>('stock')
  const brand = { name: t('images.brand', 'Brand'), open: () => setSource('brand') }
  const stock = { name: t('images.stock', 'Stock'), open: () => setSource('stock') }
  return (
    <>
      <div className="grid shrink-0 justify-items-stretch gap-3 px-4 pb-3">
        <YoutubeLink />
        <Tabs
          variant="segmented"
          label={t('panels.videos', 'Videos')}
          value={source}
          onChange={setSource}
          tabs={[
            { value: 'stock', label: stock.name },
            { value: 'brand', label: brand.name },
          ]}
        />
      </div>
      {source === 'stock' ? (
        <StockPanel kind="videos" isOfOneKind workspaceId={workspaceId} others={[brand]} />
      ) : (
        <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
          <BrandPictures kind="videos" others={[stock]} />
        </div>
      )}
    </>
  )
}
