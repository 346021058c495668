import { useEffect, useRef, useState, type ReactNode } from 'react'
import { Link } from 'react-router'
import type { BoardProps } from './Board'
import { cardHeight } from './boardMeasures'
import { classes } from './classes'
import { MoreMenu } from './MoreMenu'
import type { BoardParts } from './useBoardDragging'
import type { useBoardMove } from './useBoardMove'

const face = 'block rounded-md border p-3'

export function BoardCardFace({ isLifted, children }: { isLifted: boolean; children: ReactNode }) {
  return (
    <div
      style={{ height: cardHeight }}
      className={classes(face, 'bg-card', isLifted ? 'rotate-[1.5deg] cursor-grabbing shadow-lg' : 'shadow-xs')}
    >
      {children}
    </div>
  )
}

type Props<Card extends { id: string }> = Omit<BoardProps<Card>, 'columns' | 'label' | 'placeOf'> & {
  card: Card
  move: ReturnType<typeof useBoardMove<Card>>
  parts: BoardParts
  /** Fingers point at nothing before they press, so that all menus are there. */
  isTouched: boolean
}

export function BoardCard<Card extends { id: string }>({
  card,
  move,
  parts,
  nameOf,
  hrefOf,
  draw,
  onMove,
  menuOf,
  openId,
  chosenIds,
  isTouched,
}: Props<Card>) {
  const link = useRef<HTMLAnchorElement>(null)
  useEffect(() => parts.add((dragging) => link.current && dragging.addCard(card.id, link.current)), [parts, card.id])
  const isMoving = move.moving?.card.id === card.id
  // Hundreds of menus would take longer to draw than all cards. A pointer "enters" no card that appears below it.
  const [isNear, setNear] = useState(false)
  const menu = (isNear || isTouched) && menuOf?.(card)
  return (
    <li data-card={card.id} className="group/card relative">
      <Link
        ref={link}
        to={hrefOf(card)}
        draggable={false}
        onPointerOver={() => setNear(true)}
        onFocus={() => setNear(true)}
        aria-current={card.id === openId || undefined}
        aria-describedby={onMove && move.helpId}
        onKeyDown={(event) => move.press(event, card)}
        style={{ height: cardHeight }}
        className={classes(
          face,
          'ring-inset-focus shadow-xs select-none hover:border-input [-webkit-touch-callout:none]',
          chosenIds?.has(card.id) ? 'bg-primary-soft' : 'bg-card',
          card.id === openId && 'outline-2 -outline-offset-1 outline-primary',
          isMoving && 'opacity-35',
        )}
      >
        {draw(card)}
      </Link>
      {menu && (
        <span className="absolute end-1.5 top-1.5 rounded-md bg-card opacity-0 group-hover/card:opacity-100 focus-within:opacity-100 has-data-[state=open]:opacity-100 pointer-coarse:opacity-100">
          <MoreMenu name={nameOf(card)} size="sm" entries={menu} />
        </span>
      )}
    </li>
  )
}
