/*
 * Draws one kept text as a button that can also be dragged, with its further actions in a menu. It
 * holds no state: each action calls back to its owner. Right-clicking and the button in the corner
 * open the same entries.
 */
import type { DragEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { ContextMenu } from '~/shared/ui/ContextMenu'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Plus, RefreshCw } from 'lucide-react'

type Props = {
  name: string
  words: string
  onAdd: () => void
  /**
   * Left out where no chosen text can be replaced; the button and the menu entry then go with it.
   */
  onReplace?: () => void
  onDrag: (event: DragEvent) => void
  entries: MenuEntry[]
}

/**
 * Unseen but still reachable with the keyboard: focus inside the row brings the buttons up just as
 * hovering does.
 */
const shownAtHand = 'opacity-0 group-focus-within/text:opacity-100 group-hover/text:opacity-100'

/** A kept text: a click adds it, dragging says where. */
export function TextRow({ name, words, onAdd, onReplace, onDrag, entries }: Props) {
  const { t } = useTranslation('editor')
  // On touch screens the separate button for replacing is hidden, so this list has to contain that
  // action too.
  const all: MenuEntry[] = [
    { label: t('media.add', 'Add'), icon: Plus, onSelect: onAdd },
    onReplace && { label: t('media.replace', 'Replace'), icon: RefreshCw, onSelect: onReplace },
    'line',
    ...entries,
  ]
  return (
    <ContextMenu entries={all}>
      <div className="group/text relative">
        <button
          type="button"
          draggable
          onDragStart={onDrag}
          onClick={onAdd}
          className="grid w-full gap-0.5 rounded-md border bg-card px-3 py-2 text-start hover:bg-hover"
        >
          <span className="truncate pe-6 text-xs text-muted-foreground">{name}</span>
          <span className="line-clamp-3 text-sm whitespace-pre-line">{words}</span>
        </button>
        <span className={`absolute end-1 top-1 pointer-coarse:opacity-100 ${shownAtHand}`}>
          <MoreMenu size="xs" name={name} entries={all} />
        </span>
        {onReplace && (
          <span className={`absolute end-2 bottom-2 pointer-coarse:hidden ${shownAtHand}`}>
            <Button size="xs" onClick={onReplace}>
              {t('media.replace', 'Replace')}
            </Button>
          </span>
        )}
      </div>
    </ContextMenu>
  )
}
