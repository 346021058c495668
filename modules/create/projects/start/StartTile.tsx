import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useOnline } from '~/packages/core/offline/useOnline'
import { type EditorTile, webpOf } from './editorTiles'

/** What can be begun, as a picture. A link or a button stands around it. */
export function StartTile({ tile }: { tile: Omit<EditorTile, 'href'> }) {
  const { t } = useTranslation()
  const { imageUrl, label, text, needsConnection } = tile
  const isWaiting = !useOnline() && needsConnection
  return (
    <>
      <picture>
        <source type="image/webp" srcSet={webpOf(tile)} />
        <img src={imageUrl} alt="" width={720} height={480} draggable={false} className="aspect-3/2 w-full" />
      </picture>
      <span className="block px-3 pt-2.5 pb-3">
        <span className="block truncate text-sm font-medium">{t(label.key, label.english)}</span>
        <span className="block text-xs text-muted-foreground">
          {isWaiting ? t('common:needsConnection', 'Needs a connection') : t(text.key, text.english)}
        </span>
      </span>
    </>
  )
}

export const tileFrame =
  'flex size-full flex-col overflow-hidden rounded-lg border bg-card text-start transition-shadow duration-fast hover:shadow-md'
