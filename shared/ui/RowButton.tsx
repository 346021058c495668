import type { ReactNode } from 'react'

/** Opens a row that has no page of its own, from its first column. A click anywhere in the row presses it. */
export const RowButton = ({ onClick, children }: { onClick: () => void; children: ReactNode }) => (
  <button
    type="button"
    data-opens-row
    onClick={onClick}
    className="touch-target relative ring-inset-focus max-w-full min-w-0 overflow-x-clip text-ellipsis whitespace-nowrap text-start align-middle font-medium hover:underline"
  >
    {children}
  </button>
)

/** What opens a row: its first link, or the button in place of one. */
export const rowOpener = (row: Element): HTMLElement | null => row.querySelector<HTMLElement>('a, [data-opens-row]')
