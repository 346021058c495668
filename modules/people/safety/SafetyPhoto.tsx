import { useQuery } from '@tanstack/react-query'
import { ImageOff } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { photoQuery } from './safetyPhotos'

/** A photo of site safety, as high as its class says. */
export function SafetyPhoto({ path, className = '' }: { path: string; className?: string }) {
  const { t } = useTranslation('safety')
  const { data: url, isPending } = useQuery(photoQuery(path))
  if (url) return <img src={url} alt={t('photo', 'Photo')} className={`rounded-md ${className}`} />
  return (
    <span
      title={isPending ? undefined : t('photoMissing', 'This photo could not be loaded')}
      className={`inline-grid aspect-4/3 place-items-center rounded-md bg-muted text-muted-foreground ${className}`}
    >
      {!isPending && <ImageOff size={20} aria-hidden />}
    </span>
  )
}
