/*
 * The session view of the recorder panel: a field for notes by hand, and below it the notes and
 * segments of the running session. What is typed goes through add to recorderActions.addEvent,
 * while both lists are drawn from about in the recorder state. Only the text not yet sent is held
 * here.
 */
import { CircleAlert, CircleCheck, FileText, Plus } from 'lucide-react'
import { useState } from 'react'
import { recorderActions } from '~/modules/meetings/services/recorder/recorder'
import { useRecorder } from '~/modules/meetings/services/recorder/recorderState'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { Moment } from '~/shared/ui/Moment'
import { TextField } from '~/shared/ui/TextField'

/** Of a session with a client: which pieces of it are stored, and what was noted by hand. */
export function SessionPanel() {
  const { t } = useTranslation('notes')
  const name = useRecorder(({ about }) => about?.client?.name)
  const events = useRecorder(({ about }) => about?.events)
  // The saved flag of a segment decides its row: true shows it as stored, false as still waiting
  // in this browser.
  const segments = useRecorder(({ about }) => about?.segments)
  const [text, setText] = useState('')
  const add = () => {
    // Enter and the button both come here unchecked, so this is where blank text is dropped.
    if (!text.trim()) return
    recorderActions.addEvent(text.trim())
    // Emptied at once, so that the next note can be typed without a wait.
    setText('')
  }
  // Both lists run from their last entry to their first: segments 1, 2, 3 appear as 3, 2, 1.
  // toReversed makes a copy, whereas reverse would turn round the array inside the recorder state.
  // Notes have their time as key, so it must differ from note to note; segments have their id.
  return (
    <div className="grid gap-3 overflow-y-auto px-4 py-3 text-sm">
      <p className="font-medium">{name}</p>
      <div className="flex items-end gap-2">
        <span className="min-w-0 flex-1">
          <TextField
            hideLabel
            label={t('noteEvent', 'Note something you see')}
            placeholder={t('noteEvent', 'Note something you see')}
            maxLength={400}
            value={text}
            onChange={setText}
            onKeyDown={(event) => event.key === 'Enter' && add()}
          />
        </span>
        <IconButton icon={Plus} variant="secondary" label={t('addEvent', 'Add the note')} onClick={add} />
      </div>
      <ul className="grid gap-2">
        {events?.toReversed().map((event) => (
          <li key={event.at} className="flex gap-2">
            <FileText size={16} aria-hidden className="mt-0.5 shrink-0 text-muted-foreground" />
            <span className="min-w-0 flex-1">{event.text}</span>
            <span className="text-xs text-muted-foreground">
              <Moment value={event.at} />
            </span>
          </li>
        ))}
        {segments?.toReversed().map(({ id, segmentNumber, saved }) => (
          <li key={id} className="flex items-center gap-2 text-muted-foreground">
            {saved ? (
              <CircleCheck size={16} aria-hidden className="text-green-text" />
            ) : (
              <CircleAlert size={16} aria-hidden className="text-amber-text" />
            )}
            {saved
              ? t('segmentStored', 'Segment {{n}} is stored', { n: segmentNumber })
              : t('segmentKept', 'Segment {{n}} waits in this browser', { n: segmentNumber })}
          </li>
        ))}
      </ul>
    </div>
  )
}
