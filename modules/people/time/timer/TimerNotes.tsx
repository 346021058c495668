import { Plus, X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { IconButton } from '~/shared/ui/IconButton'
import { TextField } from '~/shared/ui/TextField'
import type { TimerNote } from '~/modules/people/time/timeData'

type Props = { notes: TimerNote[]; onChange: (notes: TimerNote[]) => void }

/** What is done and still to do while the timer runs. */
export function TimerNotes({ notes, onChange }: Props) {
  const { t } = useTranslation('time')
  const [text, setText] = useState<string>()
  const add = () => {
    if (text?.trim()) onChange([...notes, { text: text.trim(), done: false }])
    setText(text?.trim() ? '' : undefined)
  }
  return (
    <div className="grid justify-items-start gap-1">
      {notes.map((note, index) => (
        // Two notes may read the same, and none changes its place.
        // oxlint-disable-next-line react/no-array-index-key
        <div key={index} className="flex w-full items-center gap-2">
          <span className="min-w-0 flex-1">
            <Checkbox
              isRound
              label={note.text}
              value={note.done}
              onChange={(done) => onChange(notes.with(index, { ...note, done }))}
            />
          </span>
          <IconButton
            icon={X}
            size="xs"
            label={t('removeNote', 'Remove “{{text}}”', { text: note.text })}
            onClick={() => onChange(notes.toSpliced(index, 1))}
          />
        </div>
      ))}
      {text === undefined ? (
        <Button size="xs" variant="ghost" icon={Plus} onClick={() => setText('')}>
          {t('addNote', 'Add note')}
        </Button>
      ) : (
        <TextField
          // It was asked for by the click before.
          // oxlint-disable-next-line jsx-a11y/no-autofocus
          autoFocus
          hideLabel
          size="sm"
          label={t('note', 'Note')}
          placeholder={t('note', 'Note')}
          value={text}
          onChange={setText}
          onBlur={add}
          onKeyDown={(event) => {
            if (event.key === 'Enter') add()
            if (event.key === 'Escape') setText(undefined)
          }}
        />
      )}
    </div>
  )
}
