import { useState } from 'react'
import { BrandPictures } from '~/shared/drawing/panels/BrandPictures'
import { OwnFiles } from '~/shared/drawing/panels/OwnFiles'
import { StockPanel } from '~/shared/drawing/panels/StockPanel'
import { FromDriveButton } from '~/modules/files/services/drives/FromDriveButton'
import { LibraryPictures } from '~/modules/files/services/LibraryPictures'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { FileDrop } from '~/shared/ui/FileDrop'
import { Tabs } from '~/shared/ui/Tabs'

type Props = {
  /** Of files, as in a file field. */
  accept: string
  /** The open editor stores them where its pictures lie. */
  onFiles: (files: File[]) => void
  workspaceId: string
}

/** Pictures from the device, from the brand and from the workspace. */
export function ImagesPanel({ accept, onFiles, workspaceId }: Props) {
  const { t } = useTranslation('editor')
  const hasLibrary = useModuleAccess().canAccess('assets', 'view')
  const [source, setSource] = useState<'brand' | 'own' | 'library' | 'stock'>('brand')
  const brand = { name: t('images.brand', 'Brand'), open: () => setSource('brand') }
  const own = { name: t('panels.uploads', 'Uploads'), open: () => setSource('own') }
  const stock = { name: t('images.stock', 'Stock'), open: () => setSource('stock') }
  return (
    <>
      <div className="shrink-0 px-4">
        <FileDrop label={t('images.fromDevice', 'From this device')} multiple accept={accept} onFiles={onFiles} />
        <div className="pt-2">
          <FromDriveButton accept={accept} onFiles={onFiles} />
        </div>
        <div className="pt-4 pb-3">
          <Tabs
            variant="segmented"
            label={t('panels.images', 'Images')}
            value={source}
            onChange={setSource}
            tabs={[
              { value: 'brand', label: brand.name },
              { value: 'own', label: own.name },
              ...(hasLibrary ? [{ value: 'library' as const, label: t('images.files', 'Files') }] : []),
              { value: 'stock', label: stock.name },
            ]}
          />
        </div>
      </div>
      {source === 'stock' ? (
        <StockPanel workspaceId={workspaceId} others={[brand, own]} />
      ) : (
        <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
          {source === 'brand' && <BrandPictures others={[own, stock]} />}
          {source === 'own' && <OwnFiles others={[brand, stock]} />}
          {source === 'library' && <LibraryPictures onChoose={(picture) => onFiles([picture])} />}
        </div>
      )}
    </>
  )
}
