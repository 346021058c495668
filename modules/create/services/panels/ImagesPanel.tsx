import { useTranslation } from 'react-i18next'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { FileDrop } from '~/shared/ui/FileDrop'
import { BrandPictures } from './BrandPictures'
import { LibraryPictures } from './LibraryPictures'

type Props = {
  /** Of files, as in a file field. */
  accept: string
  /** The open editor stores them where its pictures lie. */
  onFiles: (files: File[]) => void
}

/** Pictures from the device and from the brand. */
export function ImagesPanel({ accept, onFiles }: Props) {
  const { t } = useTranslation('editor')
  const workspaceId = useWorkspaceId()
  const hasLibrary = useModuleAccess().canAccess('assets', 'view')
  return (
    <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
      <FileDrop label={t('images.fromDevice', 'From this device')} multiple accept={accept} onFiles={onFiles} />
      <h3 className="pt-5 pb-2 text-sm font-medium">{t('images.fromBrand', 'From the brand')}</h3>
      <BrandPictures />
      {hasLibrary && (
        <>
          <h3 className="pt-5 pb-2 text-sm font-medium">{t('uploads.library', 'Workspace files')}</h3>
          <LibraryPictures workspaceId={workspaceId} onChoose={(picture) => onFiles([picture])} />
        </>
      )}
    </div>
  )
}
