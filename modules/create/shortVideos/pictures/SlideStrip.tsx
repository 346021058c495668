import { move } from '@dnd-kit/helpers'
import { useSortable } from '@dnd-kit/react/sortable'
import { GripVertical, X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { classes } from '~/shared/ui/classes'
import { DragArea } from '~/shared/ui/DragArea'
import { IconButton } from '~/shared/ui/IconButton'
import type { Slide } from './pictureDraft'

type Props = {
  slides: Slide[]
  chosen: string | undefined
  onChoose: (id: string) => void
  /** Without them the pictures stay as they are. */
  onOrder?: (ids: string[]) => void
  onRemove?: (id: string) => void
}

/** The pictures of a post in their order, to be chosen and, with a pull or by keys, put elsewhere. */
export function SlideStrip({ slides, chosen, onChoose, onOrder, onRemove }: Props) {
  const { t } = useTranslation('glinto')
  const [carried, setCarried] = useState<string[]>()
  const ids = slides.map(({ id }) => id)
  const shown = (carried ?? ids).flatMap((id) => slides.find((slide) => slide.id === id) ?? [])
  const Tile = onOrder && slides.length > 1 ? SortableTile : SlideTile
  return (
    <DragArea
      onDragOver={(event) => setCarried((before) => move(before ?? ids, event))}
      onDragEnd={({ canceled }) => {
        if (!canceled && carried && carried.join() !== ids.join()) onOrder?.(carried)
        setCarried(undefined)
      }}
    >
      <ol aria-label={t('pictures.title', 'Images')} className="flex gap-2 overflow-x-auto p-1">
        {shown.map((slide, index) => (
          <Tile
            key={slide.id}
            {...{ slide, index }}
            isChosen={slide.id === chosen}
            onChoose={() => onChoose(slide.id)}
            onRemove={onRemove && (() => onRemove(slide.id))}
          />
        ))}
      </ol>
    </DragArea>
  )
}

type TileProps = {
  slide: Slide
  index: number
  isChosen: boolean
  onChoose: () => void
  onRemove?: () => void
  /** Where it can be pulled to another place. */
  sorting?: Pick<ReturnType<typeof useSortable>, 'ref' | 'handleRef' | 'isDragging'>
}

const SortableTile = (tile: TileProps) => (
  <SlideTile {...tile} sorting={useSortable({ id: tile.slide.id, index: tile.index })} />
)

function SlideTile({ slide, index, isChosen, onChoose, onRemove, sorting }: TileProps) {
  const { t } = useTranslation('glinto')
  const name = t('pictures.number', 'Image {{number}}', { number: index + 1 })
  return (
    <li ref={sorting?.ref} className={classes('grid w-18 shrink-0 gap-1', sorting?.isDragging && 'opacity-40')}>
      <button
        type="button"
        aria-label={name}
        aria-current={isChosen || undefined}
        onClick={onChoose}
        className={classes(
          'aspect-square overflow-hidden rounded-md bg-muted',
          isChosen ? 'ring-2 ring-primary' : 'ring-1 ring-border hover:ring-input',
        )}
      >
        <img src={resolveMediaSrc(slide.url)} alt="" draggable={false} className="size-full object-cover" />
      </button>
      <span className="flex items-center justify-between">
        {sorting && (
          <button
            ref={sorting.handleRef}
            type="button"
            aria-label={t('common:dragging.move', 'Move {{name}}', { name })}
            className="touch-target relative flex size-6 cursor-grab items-center justify-center text-subtle-foreground"
          >
            <GripVertical size={14} aria-hidden />
          </button>
        )}
        {onRemove && (
          <IconButton
            size="xs"
            icon={X}
            label={t('pictures.remove', 'Remove image {{number}}', { number: index + 1 })}
            onClick={onRemove}
          />
        )}
      </span>
    </li>
  )
}
