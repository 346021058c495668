import { Camera, Image, LoaderCircle } from 'lucide-react'
import { useState } from 'react'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { storedPicture } from './storedPicture'

type Props = {
  imageUrl: string | null | undefined
  alt: string
  className?: string
  /** For the tile that stands in while there is no picture. */
  fallbackClassName?: string
  /** Where a picture can be added. */
  showUploadHint?: boolean
  onClick?: () => void
}

/** A picture of the venue or its menu, wherever it is stored. */
export function SignedImage({ imageUrl, alt, className, fallbackClassName, showUploadHint = false, onClick }: Props) {
  const { t } = useTranslation('common')
  const [failed, setFailed] = useState<string>()
  const stored = imageUrl ? storedPicture(imageUrl) : undefined
  const signed = useBatchSignedUrls(stored ? [stored.key] : [], stored?.bucket)
  const source = stored ? signed.getUrl(stored.key) : imageUrl
  const tile = classes(
    'flex items-center justify-center bg-muted text-subtle-foreground',
    fallbackClassName ?? className,
  )
  // What can be clicked is a button around it, which has the name.
  const press = onClick && { onClick, role: 'presentation' }
  if (signed.loading) {
    return (
      <span {...press} className={tile}>
        <LoaderCircle size={16} className="animate-spin" aria-hidden />
      </span>
    )
  }
  if (source && source !== failed) {
    return (
      <img
        {...press}
        src={source}
        alt={alt}
        loading="lazy"
        decoding="async"
        onError={() => setFailed(source)}
        className={classes('object-cover', className)}
      />
    )
  }
  return (
    <span {...press} className={tile}>
      {showUploadHint ? (
        <span className="flex flex-col items-center gap-1 text-xs">
          <Camera size={20} aria-hidden />
          {t('i18n.addPhoto2', 'Add photo')}
        </span>
      ) : (
        <Image size={20} aria-hidden />
      )}
    </span>
  )
}
