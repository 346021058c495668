import { useState } from 'react'
import { useMultiSelection } from '~/shared/ui/useMultiSelection'

/** Several posts chosen at once. On phones somebody begins it with a button; it ends with the last one that is taken out. */
export function useSelection(key: string) {
  const selection = useMultiSelection(key)
  const [mode, setMode] = useState<string>()
  const { selectedIds, isSelected, selectAll, deselectAll } = selection
  const isSelectionMode = mode === key || selectedIds.size > 0
  return {
    selectedIds,
    isSelected,
    selectAll,
    isSelectionMode,
    toggleSelection(id: string, isRange = false, shown: string[] = []) {
      if (isRange) return selection.handleClick(id, { shiftKey: true, ctrlKey: false, metaKey: false }, shown)
      if (selectedIds.size === 1 && isSelected(id)) setMode(undefined)
      selection.toggle(id)
    },
    /** The boxes stay. */
    clearSelection: deselectAll,
    enterSelectionMode(id?: string) {
      setMode(key)
      if (id) selectAll([id])
    },
    exitSelectionMode() {
      setMode(undefined)
      deselectAll()
    },
  }
}
