import { useTranslation } from '~/packages/core/languages/useTranslation'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { pictureAddress } from './storePictures'

/** The pictures that somebody has chosen for a post, beside each other. */
export function PostPictures({ names }: { names: string[] }) {
  const { t } = useTranslation('glinto')
  if (names.length === 0) return null
  return (
    <ol aria-label={t('pictures.title', 'Images')} className="flex gap-2 overflow-x-auto">
      {names.map((name, index) => (
        <li key={name} className="shrink-0">
          <img
            src={resolveMediaSrc(pictureAddress(name))}
            alt={t('pictures.number', 'Image {{number}}', { number: index + 1 })}
            loading="lazy"
            className="size-36 rounded-md object-cover"
          />
        </li>
      ))}
    </ol>
  )
}
