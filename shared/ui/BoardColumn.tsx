import { useEffect, useRef } from 'react'
import type { BoardColumnContent, BoardProps } from './Board'
import { BoardCard } from './BoardCard'
import { cardGap as gap, cardPitch } from './boardMeasures'
import { classes } from './classes'
import { CountBadge } from './CountBadge'
import { staysWhereItIs, type useBoardMove } from './useBoardMove'
import { scrollingBox } from './scrollingBox'
import type { BoardParts } from './useBoardDragging'
import { useRowsInView } from './useRowsInView'

type Props<Card extends { id: string }> = BoardProps<Card> & {
  column: BoardColumnContent<Card>
  move: ReturnType<typeof useBoardMove<Card>>
  parts: BoardParts
  isTouched: boolean
}

export function BoardColumn<Card extends { id: string }>({ column, move, parts, ...board }: Props<Card>) {
  const { id, name, mark, count, total, cards, onMore, foot, isOnlyTarget, question } = column
  const { moving } = move
  const scroller = useRef<HTMLDivElement>(null)
  const end = useRef<HTMLDivElement>(null)
  const region = useRef<HTMLElement>(null)
  useEffect(() => {
    // One that lies over the others is meant before these.
    const priority = isOnlyTarget ? 4 : undefined
    return parts.add((dragging) => region.current && dragging.addColumn(id, region.current, priority))
  }, [parts, id, isOnlyTarget])
  const drawn = useRowsInView({ scroller, count: cards.length, rowHeight: cardPitch, most: 24, spare: 3 })

  useEffect(() => {
    if (!onMore || !end.current) return
    // Asked anew for each load, as its end may still be in sight.
    const observer = new IntersectionObserver(([entry]) => entry?.isIntersecting && onMore(), {
      root: scroller.current && scrollingBox(scroller.current),
      rootMargin: '600px',
    })
    observer.observe(end.current)
    return () => observer.disconnect()
  }, [onMore, cards.length])

  const isTarget = moving?.to === id && !staysWhereItIs(moving, [column])
  const place = isTarget ? (moving.place ?? board.placeOf(moving.card, column)) : -1
  const slot = (
    // Takes no room: while a card is on its way all others stay where they are.
    <li key="slot" aria-hidden style={{ height: 0, marginBlock: gap / -2 }} className="relative">
      <span data-slot className="absolute inset-x-0 -top-0.5 h-1 rounded-full bg-primary" />
    </li>
  )
  return (
    <section
      ref={region}
      data-column={id}
      aria-label={name}
      className={classes(
        'flex min-w-0 flex-col max-md:snap-start',
        // Lies over the foot of the last column, whose width it gives back.
        isOnlyTarget
          ? 'sticky end-4 z-sticky -ms-55 h-28 w-52 shrink-0 animate-fade self-end rounded-lg bg-popover px-2 pb-2 shadow-md md:end-6'
          : 'h-full w-[78vw] md:w-auto md:min-w-60 md:flex-1',
      )}
    >
      <header className="flex h-8 shrink-0 items-center gap-2 px-1">
        {mark}
        <h2 className="min-w-0 truncate text-sm font-semibold">{name}</h2>
        {count !== undefined && <CountBadge count={count} />}
        <span className="flex-1" />
        <span className="tnum shrink-0 text-xs text-muted-foreground">{total}</span>
      </header>
      <div
        ref={scroller}
        data-scrolls={id}
        className={classes(
          'scroll-region mt-1 rounded-md px-0.5 py-1',
          isTarget && 'bg-primary-soft outline-1 -outline-offset-1 outline-primary/60 outline-dashed',
        )}
      >
        {question}
        <ul style={{ gap, ...drawn.style }} className="flex flex-col">
          {cards
            .slice(drawn.first, drawn.end)
            .flatMap((card, index) => [
              place === drawn.first + index && slot,
              <BoardCard key={card.id} {...board} card={card} move={move} parts={parts} />,
            ])}
          {place >= drawn.end && slot}
        </ul>
        <div ref={end} />
        {foot && <div className={classes(cards.length > 0 && 'mt-2')}>{foot}</div>}
      </div>
    </section>
  )
}
