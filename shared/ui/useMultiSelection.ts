import { useState } from 'react'

type Click = { shiftKey: boolean; ctrlKey: boolean; metaKey: boolean }
type Selection = { key: string; ids: ReadonlySet<string>; anchor?: string }

const none: ReadonlySet<string> = new Set()

/**
 * Several tiles of a list chosen as in a file manager: with Shift all up to here, with Ctrl or Cmd one by one. The key names
 * the list; what was chosen in another one is no longer.
 */
export function useMultiSelection(key: string) {
  const [selection, setSelection] = useState<Selection>({ key, ids: none })
  const { ids: selectedIds, anchor } = selection.key === key ? selection : { ids: none, anchor: undefined }
  const select = (ids: Iterable<string>, from?: string) => setSelection({ key, ids: new Set(ids), anchor: from })
  const toggle = (id: string) => {
    const others = [...selectedIds].filter((one) => one !== id)
    select(selectedIds.has(id) ? others : [...others, id], id)
  }

  return {
    selectedIds,
    selectedArray: [...selectedIds],
    count: selectedIds.size,
    isSelected: (id: string) => selectedIds.has(id),
    toggle,
    selectAll: (ids: string[]) => select(ids, anchor),
    deselectAll: () => select([]),
    /** A click on a tile, with all ids in the order in which they are shown. */
    handleClick(id: string, { shiftKey, ctrlKey, metaKey }: Click, shownIds: string[]) {
      if (shiftKey && anchor) {
        const [from = -1, to = -1] = [anchor, id].map((one) => shownIds.indexOf(one)).toSorted((a, b) => a - b)
        select([...selectedIds, ...(from < 0 ? [] : shownIds.slice(from, to + 1))], id)
      } else if (ctrlKey || metaKey) toggle(id)
      else select(selectedIds.size === 1 && selectedIds.has(id) ? [] : [id], id)
    },
  }
}
