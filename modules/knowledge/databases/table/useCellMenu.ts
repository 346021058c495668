import { Eraser, PanelRight, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import type { Property, Row } from '~/modules/knowledge/databases/databases'
import type { RowActs } from './TableRow'

type Found = { row: Row; property: Property }

/** Whoever deletes a row goes on in the one beside it. Left to itself the browser would go back to where one last wrote. */
function leaveRow(cell: HTMLElement) {
  const row = cell.closest<HTMLElement>('[data-row]')
  const sameCell = `[data-row] > [data-property="${cell.dataset.property}"] [data-cell]`
  const beside = [row?.nextElementSibling, row?.previousElementSibling].find((one) => one?.matches('[data-row]'))
  const next = beside?.querySelector<HTMLElement>(sameCell) ?? row?.parentElement
  next?.focus()
}
type Acts = Pick<RowActs, 'onOpen' | 'onWrite'> & { onDelete?: (row: Row) => void }

/** One menu for all cells: it is about the one on which it was opened. */
export function useCellMenu(
  { onOpen, onWrite, onDelete }: Acts,
  find: (rowId?: string, propertyId?: string) => Found | undefined,
) {
  const { t } = useTranslation('kb')
  const [chosen, choose] = useState<Found & { cell: HTMLElement }>()
  const entries: MenuEntry[] = chosen
    ? [
        { label: t('boardView.open', 'Open'), icon: PanelRight, onSelect: () => onOpen(chosen.row) },
        onWrite && {
          label: t('database.clear', 'Clear'),
          icon: Eraser,
          onSelect: () => onWrite(chosen.row, chosen.property, null),
        },
        onDelete && {
          label: t('database.deleteRow', 'Delete row'),
          icon: Trash2,
          danger: true,
          onSelect: () => {
            leaveRow(chosen.cell)
            onDelete(chosen.row)
          },
        },
      ]
    : []
  return {
    entries,
    openOn(target: EventTarget) {
      const cell = target instanceof Element ? target.closest<HTMLElement>('[data-property]') : null
      const found = find(cell?.closest<HTMLElement>('[data-row]')?.dataset.row, cell?.dataset.property)
      choose(cell && found ? { ...found, cell } : undefined)
    },
  }
}
