/*
 * Shows the find bar while the shared search state is set, and nothing while it is undefined.
 * Typing searches anew and goes to a hit; Enter, Shift+Enter and the arrow buttons step through
 * the hits already found. After a change in the book the same text is looked up again without
 * moving the selection.
 */
import { ChevronDown, ChevronUp, X } from 'lucide-react'
import { type KeyboardEvent, useEffect, useEffectEvent } from 'react'
import { goTo } from '~/modules/sheets/book/choose'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { IconButton } from '~/shared/ui/IconButton'
import { Input } from '~/shared/ui/Input'
import { findText } from './search'

/** Looks for a text on the sheet and goes from hit to hit. */
export function FindBar() {
  const { t } = useTranslation('writing')
  const { book, search, focusGrid } = useSheetEditor()
  const found = useObservable(search)
  const changed = useObservable(book.changed)
  const isOpen = found !== undefined

  const look = (wanted: string, isMoving: boolean) => {
    const hits = findText(book, book.sheet(), wanted)
    const { row, col } = book.selection.get().active
    // Hits come sorted by row and column, so this is the first one at or after the active cell.
    // The active cell counts too, so typing on stays there while it still matches.
    const next = hits.findIndex((hit) => hit.row > row || (hit.row === row && hit.col >= col))
    // With nothing further on, the -1 becomes 0 and the search begins again at the top.
    const current = Math.max(0, next)
    search.set({ wanted, hits, current })
    const hit = hits[current]
    if (hit && isMoving) goTo(book, hit)
  }
  const lookAgain = useEffectEvent(() => found?.wanted && look(found.wanted, false))
  useEffect(() => void lookAgain(), [changed])
  // Leaving early has to come after all hooks, which must run in the same order each time.
  if (!isOpen) return null

  const { wanted, hits, current } = found
  const step = (by: number) => {
    // Adding the length keeps a step back from going below 0: from the first of 5 hits it is (0 -
    // 1 + 5) % 5 = 4, the last.
    const next = (current + by + hits.length) % hits.length
    const hit = hits[next]
    if (!hit) return
    search.set({ ...found, current: next })
    goTo(book, hit)
  }
  const close = () => {
    search.set(undefined)
    focusGrid()
  }
  const press = (event: KeyboardEvent) => {
    // While a character is being composed, Enter and Escape belong to the input method.
    if (event.nativeEvent.isComposing || (event.key !== 'Enter' && event.key !== 'Escape')) return
    event.preventDefault()
    if (event.key === 'Escape') close()
    else step(event.shiftKey ? -1 : 1)
  }
  return (
    <search className="absolute end-4 top-10 z-dock flex w-80 max-w-[calc(100%-2rem)] items-center gap-1 rounded-lg border bg-popover p-1.5 shadow-md">
      <div className="min-w-0 flex-1">
        <Input
          size="sm"
          autoFocus
          aria-label={t('find.find', 'Find')}
          placeholder={t('find.find', 'Find')}
          value={wanted}
          onChange={(next) => look(next, true)}
          onKeyDown={press}
          suffix={
            wanted && (
              <output className="tnum whitespace-nowrap">
                {hits.length > 0
                  ? t('find.place', '{{current}} of {{count}}', { current: current + 1, count: hits.length })
                  : t('find.none', 'None')}
              </output>
            )
          }
        />
      </div>
      <IconButton
        size="sm"
        icon={ChevronUp}
        label={t('find.previous', 'Previous match')}
        disabled={!hits.length}
        onClick={() => step(-1)}
      />
      <IconButton
        size="sm"
        icon={ChevronDown}
        label={t('find.next', 'Next match')}
        disabled={!hits.length}
        onClick={() => step(1)}
      />
      <IconButton size="sm" icon={X} label={t('common:close', 'Close')} onClick={close} />
    </search>
  )
}
