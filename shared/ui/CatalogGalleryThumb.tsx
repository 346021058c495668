import { useSortable } from '@dnd-kit/react/sortable'
import { GripVertical, X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from './classes'

type Props = { url: string; index: number; isFirst: boolean; onRemove: () => void }

/** One picture of a product, to be moved and removed. The first one stands for it in lists. */
export function CatalogGalleryThumb({ url, index, isFirst, onRemove }: Props) {
  const { t } = useTranslation('products')
  const { ref, handleRef, isDragging } = useSortable({ id: url, index })
  return (
    <li ref={ref} className={classes('group/picture relative size-20', isDragging && 'opacity-40')}>
      <span ref={handleRef} className="block size-full cursor-grab rounded-md">
        <img
          src={url}
          alt={t('picture', 'Image {{number}}', { number: index + 1 })}
          draggable={false}
          className={classes('size-full rounded-md border object-cover', isFirst && 'ring-2 ring-primary')}
        />
      </span>
      <span
        aria-hidden
        className="on-ink pointer-events-none absolute start-1 top-1 hidden rounded-xs bg-frame/70 p-0.5 text-foreground group-hover/picture:block"
      >
        <GripVertical size={12} />
      </span>
      <button
        type="button"
        aria-label={t('catalog.galleryRemove', 'Remove image')}
        title={t('catalog.galleryRemove', 'Remove image')}
        onClick={onRemove}
        className="on-ink touch-target absolute -end-1.5 -top-1.5 rounded-full bg-frame p-1 text-foreground opacity-0 shadow-sm group-hover/picture:opacity-100 focus-visible:opacity-100 pointer-coarse:opacity-100"
      >
        <X size={12} aria-hidden />
      </button>
    </li>
  )
}
