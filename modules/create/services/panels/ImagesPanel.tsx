import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FileDrop } from '~/shared/ui/FileDrop'
import { BrandPictures } from './BrandPictures'

type Props = {
  /** Of files, as in a file field. */
  accept: string
  /** The open editor stores them where its pictures lie. */
  onFiles: (files: File[]) => void
  /** Further pictures. */
  children?: ReactNode
}

/** Pictures from the device and from the brand. */
export function ImagesPanel({ accept, onFiles, children }: Props) {
  const { t } = useTranslation('editor')
  return (
    <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
      <FileDrop label={t('images.fromDevice', 'From this device')} multiple accept={accept} onFiles={onFiles} />
      <h3 className="pt-5 pb-2 text-sm font-medium">{t('images.fromBrand', 'From the brand')}</h3>
      <BrandPictures />
      {children}
    </div>
  )
}
