import { useEffect, useEffectEvent, useState } from 'react'

type Block = { id: string }
type Modifiers = { shiftKey: boolean; ctrlKey: boolean; metaKey: boolean }

type Options = {
  /** In the order in which they are shown. */
  blocks: Block[]
  /** Deletes what is chosen; one key does it. */
  onDeleteSelected?: (ids: string[]) => unknown
}

const isTyping = () =>
  document.activeElement instanceof HTMLElement &&
  (document.activeElement.isContentEditable ||
    document.activeElement.matches('textarea, select, input:not([type=checkbox], [type=radio])'))

/** Several things of a list chosen as in a file manager: with Shift all up to here, with Ctrl or Cmd one by one. */
export function useBlockSelection({ blocks, onDeleteSelected }: Options) {
  const [selection, setSelection] = useState<{ ids: ReadonlySet<string>; anchor?: string; count: number }>({
    ids: new Set(),
    count: blocks.length,
  })
  // What is chosen means nothing any more once things came or went.
  const isCurrent = selection.count === blocks.length
  const selectedBlockIds = isCurrent ? selection.ids : new Set<string>()
  const anchor = isCurrent ? selection.anchor : undefined
  const select = (ids: Iterable<string>, from?: string) =>
    setSelection({ ids: new Set(ids), anchor: from, count: blocks.length })

  const handleBlockSelect = (id: string, { shiftKey, ctrlKey, metaKey }: Modifiers) => {
    if (shiftKey && anchor) {
      const [from = -1, to = -1] = [anchor, id]
        .map((one) => blocks.findIndex((block) => block.id === one))
        .toSorted((one, other) => one - other)
      if (from !== -1) select([...selectedBlockIds, ...blocks.slice(from, to + 1).map((block) => block.id)], anchor)
    } else if (ctrlKey || metaKey) {
      const others = [...selectedBlockIds].filter((one) => one !== id)
      select(selectedBlockIds.has(id) ? others : [...others, id], id)
    } else select([id], id)
  }
  const clearSelection = () => select([])
  const selectAll = () => select(blocks.map(({ id }) => id))
  const deleteSelected = async () => {
    if (selectedBlockIds.size === 0 || !onDeleteSelected) return
    await onDeleteSelected([...selectedBlockIds])
    clearSelection()
  }

  const press = useEffectEvent((event: KeyboardEvent) => {
    // What lies over the page hears its keys first.
    if (event.defaultPrevented || document.querySelector('[aria-modal="true"], [role="menu"]')) return
    if (event.key === 'Escape' && selectedBlockIds.size > 0) return clearSelection()
    if (isTyping()) return
    const isAll = event.key.toLowerCase() === 'a' && (event.ctrlKey || event.metaKey)
    // A single one is too easily deleted by a stray key.
    const isDelete = (event.key === 'Delete' || event.key === 'Backspace') && selectedBlockIds.size > 1
    if (!isAll && !isDelete) return
    event.preventDefault()
    if (isAll) selectAll()
    else void deleteSelected()
  })
  useEffect(() => {
    document.addEventListener('keydown', press)
    return () => document.removeEventListener('keydown', press)
  }, [])

  return {
    selectedBlockIds,
    isSelected: (id: string) => selectedBlockIds.has(id),
    handleBlockSelect,
    /** Chooses exactly these, as by their boxes. */
    select,
    clearSelection,
    selectAll,
    deleteSelected,
    selectionCount: selectedBlockIds.size,
  }
}
