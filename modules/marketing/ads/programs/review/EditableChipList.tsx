import { Plus, X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { TextField } from '~/shared/ui/TextField'

type Props = {
  /** What they are, for screen readers. */
  label: string
  items: string[]
  onUpdate: (items: string[]) => void
  variant?: 'secondary' | 'destructive'
  placeholder?: string
}

/** Short texts that are taken away and added where they stand. */
export function EditableChipList({ label, items, onUpdate, variant = 'secondary', placeholder }: Props) {
  const { t } = useTranslation('adPrograms')
  const [typed, setTyped] = useState<string>()
  const end = () => {
    if (typed?.trim()) onUpdate([...items, typed.trim()])
    setTyped(undefined)
  }
  return (
    <ul aria-label={label} className="flex flex-wrap items-center gap-1.5">
      {items.map((item, at) => (
        <li
          key={`${at} ${item}`}
          className={classes(
            'inline-flex min-h-7 items-center gap-1 rounded-md ps-2.5 pe-1 text-sm',
            variant === 'destructive' ? 'bg-red-soft text-red-text' : 'bg-muted',
          )}
        >
          <span className="min-w-0 py-1 wrap-anywhere">{item}</span>
          <button
            type="button"
            aria-label={t('removeItem', 'Remove {{item}}', { item })}
            className="touch-target relative flex size-5 shrink-0 items-center justify-center rounded-sm hover:bg-hover"
            onClick={() => onUpdate(items.filter((_, place) => place !== at))}
          >
            <X size={14} aria-hidden />
          </button>
        </li>
      ))}
      <li>
        {typed === undefined ? (
          <Button size="sm" variant="ghost" icon={Plus} onClick={() => setTyped('')}>
            {t('actions.add', 'Add')}
          </Button>
        ) : (
          <div className="w-56">
            <TextField
              // oxlint-disable-next-line jsx-a11y/no-autofocus -- somebody has just asked for it
              autoFocus
              size="sm"
              hideLabel
              label={label}
              placeholder={placeholder ?? t('reviewStep.addItem', 'Add item…')}
              value={typed}
              onChange={setTyped}
              onBlur={end}
              onKeyDown={(event) => {
                if (event.key === 'Enter') end()
                if (event.key !== 'Escape') return
                event.stopPropagation()
                setTyped(undefined)
              }}
            />
          </div>
        )}
      </li>
    </ul>
  )
}
