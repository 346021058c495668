import { Braces, TriangleAlert } from 'lucide-react'
import { useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ContextField } from '~/packages/core/automations/catalogueItems'
import { unknownPlaceholders } from '~/packages/core/automations/placeholders'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { Textarea } from '~/shared/ui/Textarea'

type Props = {
  label: string
  help?: string
  required?: boolean
  rows?: number
  value: string
  onChange: (value: string) => void
  /** What the trigger knows: each can be put into the text. */
  fields: ContextField[]
  disabled?: boolean
}

/** A text in which values of the record may stand, as `{{deal.name}}`. */
export function TextWithValues({ fields, value, onChange, disabled, rows = 1, ...words }: Props) {
  const { t } = useTranslation('automations')
  const caret = useRef<number>(undefined)
  const insert = (key: string) => {
    const at = caret.current ?? value.length
    onChange(`${value.slice(0, at)}{{${key}}}${value.slice(at)}`)
    caret.current = at + key.length + 4
  }
  return (
    <div className="grid gap-1.5">
      <div className="relative">
        <Textarea
          {...words}
          rows={rows}
          value={value}
          disabled={disabled}
          onSelect={(event) => (caret.current = event.currentTarget.selectionStart)}
          onChange={onChange}
        />
        {fields.length > 0 && !disabled && (
          <span className="absolute end-0 -top-1">
            <DropdownMenu
              trigger={
                <IconButton
                  icon={Braces}
                  size="xs"
                  label={t('insertValue', 'Insert a value into “{{label}}”', { label: words.label })}
                />
              }
              entries={fields.map(({ key, label }) => ({
                label,
                text: `{{${key}}}`,
                onSelect: () => insert(key),
              }))}
            />
          </span>
        )}
      </div>
      <UnknownVariableHints text={value} known={new Set(fields.map(({ key }) => key))} />
    </div>
  )
}

/** Names in a text that its trigger does not hand over. */
export function UnknownVariableHints({ text, known }: { text: string; known: ReadonlySet<string> }) {
  const { t } = useTranslation('automations')
  return unknownPlaceholders(text, known).map((name) => (
    <p key={name} role="alert" className="flex items-baseline gap-1.5 text-xs text-orange-text">
      <TriangleAlert size={12} className="shrink-0 translate-y-0.5" aria-hidden />
      <span className="wrap-anywhere">
        {t('schemaForm.unknownVariable', '{{name}} is not a known variable for this trigger.', { name: `{{${name}}}` })}
      </span>
    </p>
  ))
}
