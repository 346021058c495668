import { useEffect, useId, useRef, useState, type KeyboardEvent, type RefObject } from 'react'
import type { BoardColumnContent } from './Board'
import { useShortcut } from './useShortcut'

export type BoardMove<Card> = {
  card: Card
  from: string
  /** Undefined while the pointer is beside all columns. */
  to: string | undefined
  isByKeys: boolean
}

const steps: Record<string, [column: number, row: number]> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
}

/** The card that is on its way to another column, and walking from card to card. */
export function useBoardMove<Card extends { id: string }>(
  board: RefObject<HTMLElement | null>,
  columns: BoardColumnContent<Card>[],
  onMove: ((card: Card, columnId: string) => void) | undefined,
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
    if (from && card && onMove) setMoving({ card, from: from.id, to: from.id, isByKeys })
  }
  const putBack = () => setMoving(undefined)
  const drop = () => {
    setMoving(undefined)
    if (!moving?.to || moving.to === moving.from) return
    if (moving.isByKeys) toFocus.current = { id: moving.card.id, column: moving.to }
    onMove?.(moving.card, moving.to)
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
      if (next) setMoving({ ...moving, to: next.id })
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
    hold: (to: string | undefined) => setMoving((before) => before && { ...before, to }),
  }
}
