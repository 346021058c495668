import { useQuery } from '@tanstack/react-query'
import { ImageOff } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Block } from '~/modules/knowledge/wiki/page/blocks'
import type { OpenPage } from '~/modules/knowledge/wiki/page/openPage'
import { pictureAddress } from './pictures'

type Props = { page: OpenPage; block: Block; isEditable: boolean }

export function PictureBlock({ page, block, isEditable }: Props) {
  const { t } = useTranslation('kb')
  const { path = '', caption = '', alt } = block.content
  const { data: address } = useQuery({
    queryKey: ['page-picture', path],
    queryFn: () => pictureAddress(path),
    staleTime: 3_600_000,
  })
  return (
    <figure className="min-w-0 flex-1">
      {address === null ? (
        <p className="flex h-32 items-center justify-center gap-2 rounded-md bg-muted text-sm text-muted-foreground">
          <ImageOff size={16} aria-hidden />
          {t('wiki.pictureGone', 'The image could not be loaded')}
        </p>
      ) : (
        <img
          src={address}
          alt={alt ?? caption}
          className="min-h-24 w-full rounded-md bg-muted object-contain"
          loading="lazy"
        />
      )}
      {(isEditable || caption) && (
        <figcaption className="mt-1 text-end text-sm text-muted-foreground">
          {isEditable ? (
            <input
              value={caption}
              aria-label={t('wiki.caption', 'Caption')}
              placeholder={t('wiki.caption', 'Caption')}
              onChange={(event) => page.saveBlockContent(block.id, { ...block.content, caption: event.target.value })}
              className="w-full bg-transparent text-end outline-none placeholder:text-subtle-foreground"
            />
          ) : (
            caption
          )}
        </figcaption>
      )}
    </figure>
  )
}
