import { useRef, type ReactNode, type RefObject } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BoardCardFace } from './BoardCard'
import { BoardColumn } from './BoardColumn'
import { classes } from './classes'
import type { MenuEntry } from './menuEntries'
import { useBoardDragging } from './useBoardDragging'
import { useBoardMove } from './useBoardMove'
import { useMatchMedia } from './useMatchMedia'

export type BoardColumnContent<Card> = {
  id: string
  name: string
  /** The dot before the name. */
  mark?: ReactNode
  /** Of the whole column, also of cards that are not loaded yet. */
  count?: number
  total?: ReactNode
  cards: Card[]
  /** Loads further cards; absent where there are no more. */
  onMore?: () => void
  /** "Add deal" */
  foot?: ReactNode
  /** Shows only while a card is on its way, or while there is something to ask about the one that was put here. */
  isOnlyTarget?: boolean
  question?: ReactNode
}

export type CardNeighbours<Card> = { after?: Card; before?: Card }

export type BoardProps<Card> = {
  label: string
  columns: BoardColumnContent<Card>[]
  nameOf: (card: Card) => string
  hrefOf: (card: Card) => string
  /** Three lines: all cards are of one height. */
  draw: (card: Card) => ReactNode
  /** Where a card will stand among those of a column. */
  placeOf: (card: Card, column: BoardColumnContent<Card>) => number
  /** Without it cards stay where they are. */
  onMove?: (card: Card, columnId: string) => void
  /** Where people give the cards their order: a dropped card goes between these two. */
  onPlace?: (card: Card, columnId: string, between: CardNeighbours<Card>) => void
  /** The card whose record stands beside the board. */
  openId?: string
  chosenIds?: ReadonlySet<string>
  menuOf?: (card: Card) => MenuEntry[]
  scroller?: RefObject<HTMLDivElement | null>
}

/** Cards in columns. They are dragged, or moved by Space and the arrow keys; Escape puts a card back. */
export function Board<Card extends { id: string }>(props: BoardProps<Card>) {
  const { t } = useTranslation('common')
  const { label, columns, draw, nameOf, placeOf, onMove, onPlace } = props
  const ownScroller = useRef<HTMLDivElement>(null)
  const scroller = props.scroller ?? ownScroller
  const isTouched = useMatchMedia('(pointer: coarse)')
  const move = useBoardMove(scroller, columns, { onMove, onPlace })
  const { moving } = move
  const carried = useRef<HTMLDivElement>(null)
  const parts = useBoardDragging(carried, Boolean(onMove), move)
  const target = columns.find((column) => column.id === moving?.to)
  const shown = columns.filter((column) => !column.isOnlyTarget || Boolean(moving || column.question))
  return (
    <>
      <div
        ref={scroller}
        className={classes(
          'min-h-0 flex-1 overflow-x-auto scroll-px-4 md:scroll-px-6 short:flex-none short:overflow-y-hidden',
          !moving && 'max-md:snap-x max-md:snap-mandatory',
        )}
      >
        <div role="group" aria-label={label} className="flex h-full w-max min-w-full gap-3 px-4 pt-3 pb-4 md:px-6">
          {shown.map((column) => (
            <BoardColumn key={column.id} {...props} column={column} move={move} parts={parts} isTouched={isTouched} />
          ))}
        </div>
      </div>
      <p id={move.helpId} className="sr-only">
        {t(
          'boardKeys',
          'Press Space to pick up the card, use the arrow keys to choose a column, and press Space to drop it.',
        )}
      </p>
      <output className="sr-only">
        {moving?.isByKeys &&
          target &&
          t('boardPlace', '{{name}}: {{column}}, place {{place}}', {
            name: nameOf(moving.card),
            column: target.name,
            place: (moving.place ?? placeOf(moving.card, target)) + 1,
          })}
      </output>
      <div ref={carried} data-dnd-overlay>
        {moving && !moving.isByKeys && <BoardCardFace isLifted>{draw(moving.card)}</BoardCardFace>}
      </div>
    </>
  )
}
