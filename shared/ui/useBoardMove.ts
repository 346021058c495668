import { useEffect, useId, useRef, useState, type KeyboardEvent, type RefObject } from 'react'
import type { BoardColumnContent, BoardProps } from './Board'
import { cardPitch } from './boardMeasures'
import { useShortcut } from './useShortcut'

export type BoardMove<Card> = {
  card: Card
  from: string
  /** Undefined while the pointer is beside all columns. */
  to: string | undefined
  isByKeys: boolean
  /** Before which card of that column it goes, where people give the cards their order. */
  place?: number
}

/** What a pointer holds, and the column below it. */
export type Held = { target: { id: string | number } | null; position: { current: { y: number } } }

const steps: Record<string, [column: number, row: number]> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
}

/** A card goes nowhere while it is held over its own column, or over its own place where it could get another one. */
export function staysWhereItIs<Card extends { id: string }>(
  { card, from, to, place }: BoardMove<Card>,
  columns: BoardColumnContent<Card>[],
): boolean {
  if (to !== from) return false
  const own = columns.find((column) => column.id === from)?.cards.findIndex(({ id }) => id === card.id) ?? 0
  return place === undefined || place === own || place === own + 1
}

/** By keys: one card up or down, over the own place at once. */
function nextPlace<Card extends { id: string }>(
  { card, place }: BoardMove<Card>,
  { cards }: BoardColumnContent<Card>,
  step: number,
): number | undefined {
  if (place === undefined) return undefined
  const own = cards.findIndex(({ id }) => id === card.id)
  const isOverItself = step > 0 ? place === own : place === own + 1
  return Math.max(0, Math.min(cards.length, place + step * (isOverItself && own !== -1 ? 2 : 1)))
}

/** The card that is on its way to another column, and walking from card to card. */
export function useBoardMove<Card extends { id: string }>(
  board: RefObject<HTMLElement | null>,
  columns: BoardColumnContent<Card>[],
  { onMove, onPlace }: Pick<BoardProps<Card>, 'onMove' | 'onPlace'>,
) {
  const helpId = useId()
  const [moving, setMoving] = useState<BoardMove<Card>>()
  /** A card that was moved by keys keeps the focus in its new place. */
  const toFocus = useRef<{ id: string; column: string }>(undefined)

  const linkOf = (column: string, id: string) =>
    board.current?.querySelector<HTMLElement>(`[data-column="${column}"] [data-card="${id}"] a`)

  useEffect(() => {
    const wanted = toFocus.current
    const link = wanted && linkOf(wanted.column, wanted.id)
    if (!link) return
    toFocus.current = undefined
    link.focus()
  })

  const target = moving?.isByKeys ? moving.to : undefined
  useEffect(() => {
    if (!target) return
    const column = board.current?.querySelector(`[data-column="${target}"]`)
    column?.scrollIntoView({ block: 'nearest', inline: 'nearest' })
    column?.querySelector('[data-slot]')?.scrollIntoView({ block: 'nearest', inline: 'nearest' })
  }, [board, target])

  const lift = (id: string, isByKeys: boolean) => {
    const from = columns.find((column) => column.cards.some((card) => card.id === id))
    const card = from?.cards.find((one) => one.id === id)
    const place = onPlace && from?.cards.findIndex((one) => one.id === id)
    if (from && card && onMove) setMoving({ card, from: from.id, to: from.id, isByKeys, place })
  }
  const putBack = () => setMoving(undefined)
  const drop = () => {
    setMoving(undefined)
    if (!moving?.to || staysWhereItIs(moving, columns)) return
    const { card, to, place, isByKeys } = moving
    if (isByKeys) toFocus.current = { id: card.id, column: to }
    if (place === undefined) return onMove?.(card, to)
    const cards = columns.find((column) => column.id === to)?.cards ?? []
    const isOther = (one: Card) => one.id !== card.id
    onPlace?.(card, to, { after: cards.slice(0, place).findLast(isOther), before: cards.slice(place).find(isOther) })
  }

  /** Above the middle of a card one goes before it, below it after it. */
  function placeAt(columnId: string, y: number) {
    const list = board.current?.querySelector(`[data-column="${columnId}"] ul`)
    const count = columns.find((column) => column.id === columnId)?.cards.length ?? 0
    if (!onPlace || !list) return undefined
    return Math.max(0, Math.min(count, Math.round((y - list.getBoundingClientRect().top) / cardPitch)))
  }
  const hold = ({ target, position }: Held) => {
    const to = target ? String(target.id) : undefined
    const place = to === undefined ? undefined : placeAt(to, position.current.y)
    // Most steps of a pointer change nothing.
    setMoving((before) => (!before || (before.to === to && before.place === place) ? before : { ...before, to, place }))
  }

  function walk(card: Card, [aside, along]: [number, number]) {
    const filled = columns.filter((column) => column.cards.length > 0)
    const at = filled.findIndex((column) => column.cards.includes(card))
    const row = filled[at]?.cards.indexOf(card) ?? 0
    const column = filled[at + aside]
    const next = column?.cards[Math.min(row + along, column.cards.length - 1)]
    const link = column && next && linkOf(column.id, next.id)
    link?.focus()
    link?.scrollIntoView({ block: 'nearest', inline: 'nearest' })
  }

  function press(event: KeyboardEvent, card: Card) {
    if (event.ctrlKey || event.metaKey || event.altKey) return
    const isMirrored = getComputedStyle(event.currentTarget).direction === 'rtl'
    const [aside = 0, along = 0] = steps[event.key] ?? []
    const step: [number, number] = [isMirrored ? -aside : aside, along]
    if (!moving) {
      if (event.key === ' ') lift(card.id, true)
      else if (event.key in steps) walk(card, step)
      else return
    } else if (event.key === ' ' || event.key === 'Enter') drop()
    else if (event.key === 'Escape' || event.key === 'Tab') putBack()
    else if (event.key in steps) {
      const next = columns[columns.findIndex((column) => column.id === moving.to) + step[0]]
      if (next) setMoving({ ...moving, to: next.id, place: nextPlace(moving, next, step[1]) })
    }
    if (event.key === 'Tab') return
    event.preventDefault()
    event.stopPropagation()
  }

  /** To the next or the former card, over the whole board. */
  const walkAlong = (step: 1 | -1) => {
    const links = [...(board.current?.querySelectorAll<HTMLElement>('[data-card] > a') ?? [])]
    const link = links[Math.max(0, links.findIndex((one) => one === document.activeElement) + step)]
    link?.focus()
    link?.scrollIntoView({ block: 'nearest', inline: 'nearest' })
  }
  useShortcut('J', () => walkAlong(1))
  useShortcut('K', () => walkAlong(-1))

  return {
    helpId,
    moving,
    lift,
    drop,
    putBack,
    press,
    hold,
  }
}
