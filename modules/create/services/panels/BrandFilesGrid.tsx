import { Images } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { toRenderImageUrl } from '~/packages/db/renderImageUrl'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Skeleton } from '~/shared/ui/Skeleton'
import type { BrandFile } from './brandPicturesData'

export type PickedBrandFile = {
  kind: 'image'
  value: string
  label: string
  assetClass: string | null
  assetId: string
}

type Props = {
  items: BrandFile[]
  loading?: boolean
  onPick: (picked: PickedBrandFile) => void
  /** What to do where there are none. */
  emptyHint: string
}

/** Pictures of the brand, to pick one. */
export function BrandFilesGrid({ items, loading, onPick, emptyHint }: Props) {
  const { t } = useTranslation('common')
  if (loading) return <Skeleton rows={3} size="panel" />
  if (items.length === 0) {
    return (
      <EmptyState size="panel" icon={Images} title={t('brandFiles.noAssetsHere', 'No assets here')} text={emptyHint} />
    )
  }
  return (
    <div className="grid grid-cols-3 gap-2">
      {items.map(({ id, url, name, assetClass }) => (
        <button
          key={id}
          type="button"
          title={name}
          aria-label={name}
          onClick={() => onPick({ kind: 'image', value: url, label: name, assetClass, assetId: id })}
          className="aspect-square overflow-hidden rounded-md border bg-white p-1.5 hover:border-input hover:shadow-sm"
        >
          <img
            src={toRenderImageUrl(url, 256)}
            alt=""
            loading="lazy"
            className="size-full object-contain"
            onError={({ currentTarget }) => {
              // Once: what cannot be made smaller is shown as it is.
              if (currentTarget.src !== url && !currentTarget.dataset.isWhole) {
                currentTarget.dataset.isWhole = 'true'
                currentTarget.src = url
              }
            }}
          />
        </button>
      ))}
    </div>
  )
}
