import { useRef } from 'react'
import { flushSync } from 'react-dom'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import type { CopyField } from './flowSections'

type Props = {
  field: CopyField
  value: string
  onChange: (value: string) => void
  /** The preview then shows the state in which the text is read. */
  onFocus: () => void
}

/** A text of a screen. While it is empty, it shows what everybody reads. */
export function CopyFieldInput({ field, value, onChange, onFocus }: Props) {
  const { t } = useTranslation('flows')
  const line = useRef<HTMLInputElement>(null)
  const area = useRef<HTMLTextAreaElement>(null)
  const { shipped, interpolations = [] } = field
  const common = {
    label: t(field.labelKey, field.label, { number: field.state + 1 }),
    placeholder:
      typeof shipped === 'object'
        ? t(shipped.key, shipped.english)
        : (shipped ?? t('nothing', 'Nothing is shown here')),
    value,
    onChange,
    onFocus,
  }
  /** Puts a placeholder where the caret stands. */
  const insert = (name: string) => {
    const box = area.current ?? line.current
    const place = `{{${name}}}`
    const start = box?.selectionStart ?? value.length
    flushSync(() => onChange(value.slice(0, start) + place + value.slice(box?.selectionEnd ?? start)))
    box?.focus()
    box?.setSelectionRange(start + place.length, start + place.length)
  }
  return (
    <div className="grid gap-1.5">
      {field.multiline ? <Textarea ref={area} {...common} /> : <TextField ref={line} {...common} />}
      {interpolations.length > 0 && (
        <div className="flex flex-wrap gap-1.5">
          {interpolations.map((name) => (
            <button
              key={name}
              type="button"
              aria-label={t('insert', 'Insert {{name}}', { name })}
              onClick={() => insert(name)}
              className="touch-target relative rounded-xs bg-muted px-1.5 py-0.5 font-mono text-xs text-muted-foreground hover:text-foreground"
            >
              {`{{${name}}}`}
            </button>
          ))}
        </div>
      )}
    </div>
  )
}
