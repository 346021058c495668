/*
 * Gives the blocks of a page a handle in the margin and the menu entries that act on whole blocks.
 * Moving the pointer over the sheet sets the place of the handle; pressing it starts either a
 * click, which opens the menu, or a drag, which works out a target and draws a line there. Letting
 * go turns the target into a parent and a block to follow, and hands that to moveBlocks. Menu and
 * drag ask the same function for the blocks they work on, so both treat a selection alike.
 */
import { ArrowDown, ArrowUp, Copy, GripVertical, Replace, Trash2 } from 'lucide-react'
import { type PointerEvent as Press, type RefObject, useEffect, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showFailure } from '~/shared/notices/showFailure'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import {
  deleteBlocks,
  copyBlocks,
  insertCopies,
  moveBlocks,
  shiftBlocks,
  turnInto,
} from '~/modules/knowledge/wiki/page/blockCommands'
import { hasText } from '~/modules/knowledge/wiki/page/blocks'
import { idsBelow, placeOf } from '~/modules/knowledge/wiki/page/blockTree'
import { withOwnParts } from '~/modules/knowledge/wiki/page/ownParts'
import { blockChoices } from './blockChoices'
import { chooseBlocks, chosenIds, type PageEditor } from './pageEditor'

/**
 * Where the handle stands, in pixels from the top of the sheet and from the side where lines
 * start.
 */
type Place = { id: string; top: number; start: number }
/**
 * Where a drop would go, and the place of the line that shows it.
 */
type Target = { id: string; side: 'before' | 'after' | 'below'; top: number; start: number }

/** What can be done with whole blocks. */
export function useBlockEntries(editor: PageEditor, ids: () => string[]): MenuEntry[] {
  // The ids come as a function and are asked for on the click, so an entry acts on the blocks
  // chosen then and not on those chosen when the menu was drawn.
  const { t } = useTranslation('kb')
  const { page } = editor
  const duplicate = async (copied: string[]) => {
    try {
      // The blocks are copied at once, but inserted only after withOwnParts is done. If that
      // fails, nothing has been put into the page.
      insertCopies(page, copied, await withOwnParts(copyBlocks(page, copied), editor))
    } catch (error) {
      showFailure(error, t('wiki.blocksNotCopied', 'The blocks could not be copied'))
    }
  }
  return [
    {
      label: t('wiki.turnInto', 'Turn into'),
      icon: Replace,
      entries: blockChoices(t)
        .filter(({ value }) => hasText({ block_type: value }))
        .map(({ value, label, icon }) => ({ label, icon, onSelect: () => turnInto(page, ids(), value) })),
    },
    { label: t('wiki.duplicate', 'Duplicate'), icon: Copy, onSelect: () => void duplicate(ids()) },
    {
      label: t('wiki.moveUp', 'Move up'),
      icon: ArrowUp,
      shortcut: '⌥⇧↑',
      onSelect: () => shiftBlocks(page, ids(), -1),
    },
    {
      label: t('wiki.moveDown', 'Move down'),
      icon: ArrowDown,
      shortcut: '⌥⇧↓',
      onSelect: () => shiftBlocks(page, ids(), 1),
    },
    'line',
    { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => deleteBlocks(page, ids()) },
  ]
}

/** How far in a block stands. */
const startOf = (row: HTMLElement) => Number(row.dataset.depth ?? 0) * 24

const rowAt = (sheet: HTMLElement, y: number) => {
  const box = sheet.getBoundingClientRect()
  // Looks in the middle of the sheet, whatever the sideways place of the pointer, because a drag
  // runs along the margin or beyond it. The line that marks the target takes no pointer events, so
  // it is not found instead of the row.
  return document.elementFromPoint(box.left + box.width / 2, y)?.closest<HTMLElement>('[data-block]') ?? undefined
}

function targetAt({ page }: PageEditor, sheet: HTMLElement, x: number, y: number): Target | undefined {
  const row = rowAt(sheet, y)
  const id = row?.dataset.block
  if (!row || !id) return undefined
  const [box, edge] = [row.getBoundingClientRect(), sheet.getBoundingClientRect()]
  const start = startOf(row)
  // In the upper half only the height counts; how far in the pointer is matters in the lower half
  // alone.
  if (y < box.top + box.height / 2) return { id, side: 'before', top: box.top - edge.top, start }
  const block = page.block(id)
  const isRtl = getComputedStyle(sheet).direction === 'rtl'
  // Measured from the side where lines start, which is the right one in languages written from
  // right to left.
  const inside = isRtl ? edge.right - x : x - edge.left
  // Further in means below the block, as do those that lie there already.
  const isBelow =
    block && hasText(block) && (inside > start + 96 || (idsBelow(page.tree, id).length > 0 && !block.is_collapsed))
  // A text block at depth 1 starts at 24, so beyond 120 pixels the drop goes below it and the line
  // is drawn at 48. Up to 120 it goes after the block, with the line at 24, unless open blocks lie
  // below it already.
  return { id, side: isBelow ? 'below' : 'after', top: box.bottom - edge.top, start: start + (isBelow ? 24 : 0) }
}

/** Beside the block under the pointer: a click opens its menu, and by it the block is dragged, also under another one. */
export function BlockHandle({ editor, sheet }: { editor: PageEditor; sheet: RefObject<HTMLElement | null> }) {
  const { t } = useTranslation('kb')
  const [place, setPlace] = useState<Place>()
  const [isOpen, setOpen] = useState(false)
  const [target, setTarget] = useState<Target>()
  // Set from press to release. It is a ref, as the listeners must see it at once and no drawing
  // depends on it.
  const held = useRef<{ x: number; y: number; isDragging: boolean }>(undefined)
  // The whole selection is meant only if the block with the handle is part of it; otherwise that
  // block alone.
  const ids = () => {
    const chosen = chosenIds(editor)
    return place && !chosen.includes(place.id) ? [place.id] : chosen
  }
  const entries = useBlockEntries(editor, ids)

  useEffect(() => {
    const element = sheet.current
    // While the menu is open nothing listens, so the handle stays beside the block that the menu
    // is about.
    if (!element || isOpen) return undefined
    const follow = (event: PointerEvent) => {
      // During a press the place must not change, or the drag would end up with another block.
      // Touch has no hovering to follow.
      if (held.current || event.pointerType === 'touch') return
      const row = event.target instanceof Element ? event.target.closest<HTMLElement>('[data-block]') : null
      const id = row?.dataset.block
      const content = row?.querySelector('[data-text], [data-wide], table, figure, hr')
      if (!row || !id || !content) return
      const top = content.getBoundingClientRect().top - element.getBoundingClientRect().top
      // Centres the handle, 24 pixels high, on the first line: with a line of 32 it moves down by
      // 4. Where the line height is no number, 24 is taken, and 40 is the limit.
      const line = Math.min(Number.parseFloat(getComputedStyle(content).lineHeight) || 24, 40)
      setPlace({
        id,
        top: top + (line - 24) / 2,
        start: startOf(row),
      })
    }
    // Also runs on input, so the handle is out of the way while somebody writes, but never in the
    // middle of a press.
    const hide = () => held.current || setPlace(undefined)
    element.addEventListener('pointermove', follow)
    element.addEventListener('pointerleave', hide)
    element.addEventListener('input', hide)
    return () => {
      element.removeEventListener('pointermove', follow)
      element.removeEventListener('pointerleave', hide)
      element.removeEventListener('input', hide)
    }
  }, [sheet, isOpen])

  const drop = () => {
    if (!target) return
    const { tree } = editor.page
    const { parentId, afterId } = placeOf(tree, target.id)
    // Before takes over the spot of the target, behind the same neighbour; after follows the
    // target itself; below makes it the parent, with no block to follow.
    const to = {
      before: { parentId, afterId },
      after: { parentId, afterId: target.id },
      below: { parentId: target.id, afterId: null },
    }[target.side]
    moveBlocks(editor.page, ids(), to)
    setPlace(undefined)
  }
  const press = {
    onPointerDown(event: Press<HTMLButtonElement>) {
      if (event.button !== 0) return
      // The menu opens by a click only.
      event.preventDefault()
      // Moves and the release reach this button even when the pointer has long left it.
      event.currentTarget.setPointerCapture(event.pointerId)
      held.current = { x: event.clientX, y: event.clientY, isDragging: false }
    },
    onPointerMove(event: Press<HTMLButtonElement>) {
      const { current } = held
      if (!current || !sheet.current) return
      // Up to 5 pixels still count as a click: 3 across and 4 down is one, 4 and 4 is a drag. Once
      // dragging, coming back to the start does not make it a click again.
      current.isDragging ||= Math.hypot(event.clientX - current.x, event.clientY - current.y) > 5
      if (!current.isDragging) return
      setTarget(targetAt(editor, sheet.current, event.clientX, event.clientY))
      const scroller = sheet.current.closest<HTMLElement>('[data-scroller]')
      const box = scroller?.getBoundingClientRect()
      // Scrolls by 16 pixels with each move within 40 pixels of the edge, so that a block can be
      // dragged beyond what is visible.
      if (scroller && box && event.clientY < box.top + 40) scroller.scrollTop -= 16
      if (scroller && box && event.clientY > box.bottom - 40) scroller.scrollTop += 16
    },
    onPointerUp() {
      const { current } = held
      held.current = undefined
      if (current?.isDragging) drop()
      else if (current && place) {
        // A click on a block outside the selection chooses that block first, so the marked blocks
        // are the ones the menu acts on. A click inside the selection keeps it.
        if (!chosenIds(editor).includes(place.id)) chooseBlocks(editor, place.id, place.id)
        setOpen(true)
      }
      setTarget(undefined)
    },
    onPointerCancel() {
      // The browser has taken the pointer away, so the drag ends without moving anything.
      held.current = undefined
      setTarget(undefined)
    },
  }
  return (
    <>
      {place && (
        <div
          data-handle
          className="absolute max-md:hidden"
          style={{ top: place.top, insetInlineStart: place.start - 52 }}
        >
          <DropdownMenu
            align="start"
            isOpen={isOpen}
            onOpenChange={(next) => {
              setOpen(next)
              // The chosen blocks hear the next keys, and not this button.
              if (!next) setTimeout(() => editor.chosen.get() && sheet.current?.focus({ preventScroll: true }))
            }}
            entries={entries}
            trigger={
              <button
                type="button"
                aria-label={t('wiki.handle', 'Move this block, or open its menu')}
                className="flex h-6 w-5 cursor-grab touch-none items-center justify-center rounded-xs text-subtle-foreground hover:bg-hover"
                {...press}
              >
                <GripVertical size={16} aria-hidden />
              </button>
            }
          />
        </div>
      )}
      {target && (
        <div
          aria-hidden
          className="pointer-events-none absolute end-0 h-0.5 -translate-y-1/2 rounded-full bg-primary"
          style={{ top: target.top, insetInlineStart: target.start }}
        />
      )}
    </>
  )
}
