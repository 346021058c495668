import { useDroppable } from '@dnd-kit/react'
import { useEffect, useRef } from 'react'
import type { BoardColumnContent, BoardProps } from './Board'
import { BoardCard, cardHeight } from './BoardCard'
import { classes } from './classes'
import { CountBadge } from './CountBadge'
import type { useBoardMove } from './useBoardMove'
import { scrollingBox } from './scrollingBox'
import { useRowsInView } from './useRowsInView'

type Props<Card extends { id: string }> = BoardProps<Card> & {
  column: BoardColumnContent<Card>
  move: ReturnType<typeof useBoardMove<Card>>
}

const gap = 8

export function BoardColumn<Card extends { id: string }>({ column, move, ...board }: Props<Card>) {
  const { id, name, mark, count, total, cards, onMore, foot, isOnlyTarget, question } = column
  const { moving } = move
  const scroller = useRef<HTMLDivElement>(null)
  const end = useRef<HTMLDivElement>(null)
  const { ref: dropRef } = useDroppable({ id })
  const drawn = useRowsInView({ scroller, count: cards.length, rowHeight: cardHeight + gap, most: 40 })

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

  const isTarget = moving?.to === id && moving.from !== id
  const place = isTarget ? board.placeOf(moving.card, column) : -1
  const slot = (
    <li
      key="slot"
      data-slot
      aria-hidden
      style={{ height: cardHeight }}
      className="rounded-md border border-dashed border-primary/60 bg-primary-soft"
    />
  )
  return (
    <section
      ref={dropRef}
      data-column={id}
      aria-label={name}
      className={classes(
        'flex h-full min-w-0 flex-col max-md:snap-start',
        isOnlyTarget
          ? 'sticky end-0 z-sticky -me-4 w-52 shrink-0 animate-fade rounded-s-lg bg-popover px-2 pe-4 shadow-md md:-me-6 md:pe-6'
          : 'w-[78vw] md:w-auto md:min-w-60 md:flex-1',
      )}
    >
      <header className="flex h-8 shrink-0 items-center gap-2 px-1">
        {mark}
        <h2 className="min-w-0 truncate text-sm font-semibold">{name}</h2>
        {count !== undefined && <CountBadge count={count} />}
        <span className="flex-1" />
        <span className="tnum shrink-0 text-xs text-muted-foreground">{total}</span>
      </header>
      <div ref={scroller} data-scrolls={id} className="scroll-region mt-1 px-0.5 py-1">
        {question}
        <ul style={{ gap, ...drawn.style }} className="flex flex-col">
          {cards
            .slice(drawn.first, drawn.end)
            .flatMap((card, index) => [
              place === drawn.first + index && slot,
              <BoardCard key={card.id} {...board} card={card} move={move} />,
            ])}
          {place >= drawn.end && slot}
        </ul>
        <div ref={end} />
        {foot && <div className={classes(cards.length > 0 && 'mt-2')}>{foot}</div>}
      </div>
    </section>
  )
}
