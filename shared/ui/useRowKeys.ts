import { useRef, type KeyboardEvent, type RefObject } from 'react'
import type { TableSelection } from './DataTable'
import { rowOpener } from './RowButton'
import { useShortcut } from './useShortcut'

/** Walking through rows by their links, and choosing them one by one or from one to the next. */
export function useRowKeys(
  table: RefObject<HTMLElement | null>,
  rows: { id: string }[],
  selection: TableSelection | undefined,
  isOneOpen: boolean,
) {
  const lastChosen = useRef<string>(undefined)

  const links = () =>
    [...(table.current?.querySelectorAll<HTMLElement>('[role="row"], li') ?? [])].flatMap((row) => rowOpener(row) ?? [])
  const current = () => links().findIndex((link) => link.closest('[role="row"], li')?.contains(document.activeElement))
  const walk = (step: 1 | -1) => {
    const all = links()
    const next = all[Math.max(0, current() + step)]
    next?.focus()
    next?.scrollIntoView({ block: 'nearest' })
  }
  const choose = (row: { id: string }, isChosen: boolean, isSpan: boolean) => {
    if (!selection) return
    const ids = new Set(selection.ids)
    const [from, to] = [lastChosen.current, row.id].map((id) => rows.findIndex((other) => other.id === id))
    const span =
      isSpan && from !== undefined && from !== -1 && to !== undefined
        ? rows.slice(Math.min(from, to), Math.max(from, to) + 1)
        : [row]
    for (const { id } of span) {
      if (isChosen) ids.add(id)
      else ids.delete(id)
    }
    lastChosen.current = row.id
    selection.onChange(ids)
  }

  useShortcut('J', () => walk(1))
  useShortcut('K', () => walk(-1))
  useShortcut('X', () => {
    const box = links()[current()]?.closest('[role="row"]')?.querySelector<HTMLElement>('input[type="checkbox"]')
    box?.click()
  })

  return {
    choose,
    press: (event: KeyboardEvent) => {
      const step = { ArrowDown: 1 as const, ArrowUp: -1 as const }[event.key]
      if (!step || !(event.target instanceof Element && event.target.matches('a, [data-opens-row]'))) return
      // What stands beside the table goes along with the focus.
      if (!isOneOpen) event.preventDefault()
      walk(step)
    },
  }
}
