import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSettledText } from '~/shared/records/useSettledText'
import { Dialog } from '~/shared/ui/Dialog'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import type { Attachment } from '~/modules/chat/messages/chatMessage'
import { type Gif, searchGifs } from './gifSearch'

type Props = { query: string; onPick: (gif: Attachment) => void; onClose: () => void }

const attachmentOf = ({ id, title, images }: Gif): Attachment => ({
  id,
  name: title || 'GIF',
  type: 'image/gif',
  size: Number(images.original.size ?? 0),
  url: images.original.url,
})

/** Finds a moving picture, and sends it with one click. */
export function GifPicker({ query: first, onPick, onClose }: Props) {
  const { t } = useTranslation('chat')
  const [query, setQuery] = useState(first)
  const field = useSettledText(query, setQuery)
  const gifs = useQuery({
    queryKey: ['gifs', query],
    queryFn: ({ signal }) => searchGifs(query, undefined, signal),
    retry: false,
  })
  return (
    <Dialog title={t('chooseGif', 'Choose a GIF')} onClose={onClose}>
      <SearchField label={t('findGif', 'Search GIFs')} {...field} />
      <QueryView
        query={gifs}
        size="panel"
        errorTitle={t('gifsFailed', 'The GIFs could not be loaded')}
        empty={<p className="py-8 text-center text-sm text-muted-foreground">{t('noGifs', 'No GIFs match')}</p>}
      >
        {(found) => (
          <div className="mt-3 grid max-h-96 grid-cols-3 gap-2 overflow-y-auto">
            {found.map((gif) => (
              <button
                key={gif.id}
                type="button"
                title={gif.title || 'GIF'}
                onClick={() => onPick(attachmentOf(gif))}
                className="aspect-square overflow-hidden rounded-md bg-muted"
              >
                <img
                  src={gif.images.fixed_width.url}
                  alt={gif.title ?? ''}
                  loading="lazy"
                  className="size-full object-cover"
                />
              </button>
            ))}
          </div>
        )}
      </QueryView>
    </Dialog>
  )
}
