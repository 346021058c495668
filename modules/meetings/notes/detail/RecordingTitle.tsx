import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'

type Props = { title: string; onSave?: (title: string) => Promise<unknown> }

/** A click turns the title into a field, which saves as one leaves it. */
export function RecordingTitle({ title, onSave }: Props) {
  const { t } = useTranslation('notes')
  const [typed, setTyped] = useState<string>()
  const look = 'heading w-full min-w-0 text-xl wrap-anywhere md:text-2xl'
  if (!onSave) return <h1 className={look}>{title}</h1>
  if (typed === undefined)
    return (
      <h1 className={look}>
        <button
          type="button"
          title={t('renameRecording', 'Change the title')}
          onClick={() => setTyped(title)}
          className="-mx-1 rounded-sm px-1 text-start hover:bg-hover"
        >
          {title}
        </button>
      </h1>
    )
  const save = () => {
    const next = typed.trim()
    setTyped(undefined)
    if (next && next !== title) void onSave(next).catch(() => undefined)
  }
  return (
    <input
      // oxlint-disable-next-line jsx-a11y/no-autofocus -- the person asked for this field
      autoFocus
      aria-label={t('renameRecording', 'Change the title')}
      maxLength={200}
      value={typed}
      onChange={(event) => setTyped(event.target.value)}
      onBlur={save}
      onKeyDown={(event) => {
        if (event.key === 'Enter') save()
        if (event.key === 'Escape') setTyped(undefined)
      }}
      className={`${look} -mx-1 rounded-sm border border-input bg-card px-1 outline-none focus:border-primary`}
    />
  )
}
