import { colon } from '~/packages/core/languages/colon'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { TextField } from '~/shared/ui/TextField'
import { Textarea } from '~/shared/ui/Textarea'

type Props = {
  /** What it is, for screen readers. */
  label: string
  value: string
  onSave: (text: string) => void
  multiline?: boolean
}

/** A text that is changed where it stands. */
export function InlineEditableText({ label, value, onSave, multiline = false }: Props) {
  const { t } = useTranslation('adPrograms')
  const [draft, setDraft] = useState<string>()
  const end = () => {
    if (draft !== undefined && draft !== value) onSave(draft)
    setDraft(undefined)
  }
  if (draft === undefined) {
    return (
      <button
        type="button"
        aria-label={`${label}${colon()}${value || t('reviewStep.clickToEdit', 'Click to edit')}`}
        className="-mx-1.5 block w-fit max-w-full rounded-md px-1.5 py-0.5 text-start wrap-anywhere whitespace-pre-line hover:bg-hover"
        onClick={() => setDraft(value)}
      >
        {value || <em className="text-muted-foreground">{t('reviewStep.clickToEdit', 'Click to edit')}</em>}
      </button>
    )
  }
  if (multiline) {
    return (
      // oxlint-disable-next-line jsx-a11y/no-autofocus -- somebody has just asked for it
      <Textarea autoFocus hideLabel rows={3} label={label} value={draft} onChange={setDraft} onBlur={end} />
    )
  }
  return (
    <TextField
      // oxlint-disable-next-line jsx-a11y/no-autofocus -- somebody has just asked for it
      autoFocus
      hideLabel
      label={label}
      value={draft}
      onChange={setDraft}
      onBlur={end}
      onKeyDown={(event) => {
        if (event.key === 'Enter') end()
        if (event.key === 'Escape') setDraft(undefined)
      }}
    />
  )
}
