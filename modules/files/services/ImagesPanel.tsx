import { Lock } from 'lucide-react'
import { useState } from 'react'
import { BrandPictures } from '~/shared/drawing/panels/BrandPictures'
import { useImageSources } from '~/shared/drawing/panels/useReplaceable'
import { OwnFiles } from '~/shared/drawing/panels/OwnFiles'
import { StockPanel } from '~/shared/drawing/panels/StockPanel'
import { FromDriveButton } from '~/modules/files/services/drives/FromDriveButton'
import { LibraryPictures } from '~/modules/files/services/LibraryPictures'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FileDrop, type FileUpload } from '~/shared/ui/FileDrop'
import { Tabs } from '~/shared/ui/Tabs'

type Source = 'brand' | 'own' | 'library' | 'stock'

type Props = {
  /** Of files, as in a file field. */
  accept: string
  /** The open editor stores them where its pictures lie. */
  onFiles: (files: File[]) => void
  /** Those on their way, where the page itself doesn't show them. */
  uploads?: FileUpload[]
  workspaceId: string
  /** The page that is edited ends in public. */
  isPublic?: boolean
}

/** Pictures from the device, from the brand and from the workspace. */
export function ImagesPanel({ accept, onFiles, uploads, workspaceId, isPublic }: Props) {
  const { t } = useTranslation('editor')
  const hasLibrary = useModuleAccess().canAccess('assets', 'view')
  const opens = useImageSources()
  /** Guests of a project may have no workspace, and so no pictures. */
  const isSomewhere = useWorkspaceId() !== ''
  const [wanted, setSource] = useState<Source>('brand')
  const all: { value: Source; label: string; isOpen: boolean }[] = [
    { value: 'brand', label: t('images.brand', 'Brand'), isOpen: opens.workspace && isSomewhere },
    { value: 'own', label: t('panels.uploads', 'Uploads'), isOpen: opens.personal && isSomewhere },
    { value: 'library', label: t('images.files', 'Files'), isOpen: opens.workspace && hasLibrary },
    { value: 'stock', label: t('images.stock', 'Stock'), isOpen: opens.stock },
  ]
  const tabs = all.filter(({ isOpen }) => isOpen)
  const source = (tabs.find(({ value }) => value === wanted) ?? tabs[0])?.value
  /** Where else one may search. */
  const others = tabs.flatMap(({ value, label: name }) =>
    value === source || value === 'library' ? [] : { name, open: () => setSource(value) },
  )
  if (!source && !opens.upload)
    return (
      <EmptyState size="panel" icon={Lock} title={t('images.closed', 'The template allows no other images here')} />
    )
  return (
    <>
      <div className="shrink-0 px-4">
        {opens.upload && (
          <>
            <FileDrop
              label={t('images.fromDevice', 'From this device')}
              multiple
              accept={accept}
              onFiles={onFiles}
              uploads={uploads}
            />
            <div className="pt-2">
              <FromDriveButton accept={accept} onFiles={onFiles} />
            </div>
          </>
        )}
        {source && (
          <div className="pt-4 pb-3">
            <Tabs
              variant="segmented"
              label={t('panels.images', 'Images')}
              value={source}
              onChange={setSource}
              tabs={tabs}
            />
          </div>
        )}
      </div>
      {source === 'stock' ? (
        <StockPanel workspaceId={workspaceId} others={others} />
      ) : (
        <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
          {source === 'brand' && <BrandPictures others={others} />}
          {source === 'own' && <OwnFiles others={others} />}
          {source === 'library' && <LibraryPictures isPublic={isPublic} onChoose={(picture) => onFiles([picture])} />}
        </div>
      )}
    </>
  )
}
