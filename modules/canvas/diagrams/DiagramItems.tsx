import { Plus, X } from 'lucide-react'
import { type ClipboardEvent, type KeyboardEvent, useRef } from 'react'
import { flushSync } from 'react-dom'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { TextField } from '~/shared/ui/TextField'

export const mostItems = 10

type Props = { items: string[]; onChange: (items: string[]) => void }

/** The words of a diagram, typed one after the other. Several lines that are pasted become as many items. */
export function DiagramItems({ items, onChange }: Props) {
  const { t } = useTranslation('editor')
  const list = useRef<HTMLOListElement>(null)
  const change = (next: string[], focused: number) => {
    flushSync(() => onChange(next.slice(0, mostItems)))
    list.current?.querySelectorAll('input')[focused]?.focus()
  }
  const press = (event: KeyboardEvent, at: number) => {
    if (event.nativeEvent.isComposing) return
    if (event.key === 'Enter') {
      event.preventDefault()
      if (items.length < mostItems) change(items.toSpliced(at + 1, 0, ''), at + 1)
    } else if (event.key === 'Backspace' && !items[at] && items.length > 1) {
      event.preventDefault()
      change(items.toSpliced(at, 1), Math.max(0, at - 1))
    }
  }
  const paste = (event: ClipboardEvent, at: number) => {
    const lines = event.clipboardData
      .getData('text')
      .split('\n')
      .map((line) => line.trim())
    const written = lines.filter(Boolean)
    if (written.length < 2) return
    event.preventDefault()
    change(items.toSpliced(at, items[at] ? 0 : 1, ...written), at)
  }
  return (
    <div className="grid gap-1">
      <ol ref={list} className="grid gap-1">
        {items.map((item, at) => (
          // oxlint-disable-next-line react/no-array-index-key -- an item is its place
          <li key={at} className="flex items-center gap-1" onPaste={(event) => paste(event, at)}>
            <span className="min-w-0 flex-1">
              <TextField
                hideLabel
                size="sm"
                label={t('diagram.itemOf', 'Item {{number}}', { number: at + 1 })}
                maxLength={120}
                value={item}
                onChange={(words) => onChange(items.with(at, words))}
                onKeyDown={(event) => press(event, at)}
              />
            </span>
            <IconButton
              size="sm"
              icon={X}
              label={t('diagram.removeItem', 'Remove item {{number}}', { number: at + 1 })}
              disabled={items.length === 1}
              onClick={() => change(items.toSpliced(at, 1), Math.max(0, at - 1))}
            />
          </li>
        ))}
      </ol>
      <div>
        <Button
          size="sm"
          variant="ghost"
          icon={Plus}
          disabled={items.length >= mostItems}
          onClick={() => change([...items, ''], items.length)}
        >
          {t('diagram.addItem', 'Add item')}
        </Button>
      </div>
    </div>
  )
}
