import { useSyncExternalStore } from 'react'
import { firstNameIn } from '~/packages/core/people/spokenName'
import { toneOfName } from '~/shared/ui/nameMarks'

/** Others on the page. `cell` names the row and the column in which one writes. */
export type Colleagues = {
  get: () => { name: string; cell?: string | null }[]
  subscribe: (listener: () => void) => () => void
}

export const cellName = (rowId: string, propertyId: string) => `${rowId}/${propertyId}`

/** Around the cell of this row in which a colleague writes, with their name. */
export function useCellMark(colleagues: Colleagues, rowId: string) {
  const found = useSyncExternalStore(colleagues.subscribe, () =>
    colleagues.get().find(({ cell }) => cell?.startsWith(`${rowId}/`)),
  )
  return (propertyId: string) => (found?.cell === cellName(rowId, propertyId) ? <CellMark name={found.name} /> : null)
}

function CellMark({ name }: { name: string }) {
  const color = `hsl(var(--${toneOfName(name)}))`
  return (
    <span
      className="pointer-events-none absolute inset-0 outline-2 -outline-offset-2"
      style={{ outlineColor: color, outlineStyle: 'solid' }}
    >
      <span
        className="absolute end-0 bottom-full rounded-t-xs px-1.5 text-2xs font-medium text-white"
        style={{ backgroundColor: color }}
      >
        {firstNameIn(name)}
      </span>
    </span>
  )
}
