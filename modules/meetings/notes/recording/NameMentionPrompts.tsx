/*
 * Shows small cards at the corner of the page for people whose names came up in the running
 * transcript, each with a field for a note. The recorder's pieces go into useNameMentions, which
 * gives back the mentions. Each Prompt hands its note or its dismissal back under the id of the
 * mention, and the draft lives in the card alone until then.
 */
import { X } from 'lucide-react'
import { useState } from 'react'
import { createPortal } from 'react-dom'
import { useRecorder } from '~/modules/meetings/services/recorder/recorderState'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showFailure } from '~/shared/notices/showFailure'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import { type NameMention, useNameMentions } from './useNameMentions'

/**
 * Kept outside the component so that the selector gives the same array while there is no
 * recording; a fresh one would be a new value at each call.
 */
const nothing: readonly { text: string }[] = []
/**
 * With five mentions the first three are shown, and the other two move up as earlier ones leave
 * the list.
 */
const most = 3

/** Offers a note about people who were named. */
export function NameMentionPrompts({ enabled }: { enabled: boolean }) {
  const committedTranscripts = useRecorder(({ about }) => about?.pieces ?? nothing)
  const { mentions, saveNote, dismiss, savingId } = useNameMentions(committedTranscripts, enabled)
  if (mentions.length === 0) return null
  // Drawn into the body, so that no parent that clips or moves its content can affect the fixed
  // position.
  return createPortal(
    <div className="fixed end-4 bottom-36 z-dock grid w-72 gap-2 max-sm:hidden">
      {mentions.slice(0, most).map((mention) => (
        <Prompt
          key={mention.id}
          mention={mention}
          isSaving={savingId === mention.id}
          onSave={(note) => saveNote(mention.id, note)}
          onDismiss={() => dismiss(mention.id)}
        />
      ))}
    </div>,
    document.body,
  )
}

type Props = {
  mention: NameMention
  isSaving: boolean
  /**
   * A rejection means that the note was not saved; Prompt catches it and leaves the text in the
   * field for another try.
   */
  onSave: (note: string) => Promise<void>
  onDismiss: () => void
}

function Prompt({ mention: { name }, isSaving, onSave, onDismiss }: Props) {
  const { t } = useTranslation('notes')
  const [note, setNote] = useState('')
  const save = async () => {
    // Enter calls save even while the button is disabled, so blank text has to be turned away here
    // too.
    if (!note.trim()) return
    try {
      await onSave(note.trim())
      showToast({ title: t('noteSaved', 'Note about {{name}} saved', { name }) })
    } catch (error) {
      showFailure(error, t('noteFailed', 'The note could not be saved'))
    }
  }
  return (
    <section
      aria-label={t('named', '{{name}} was mentioned', { name })}
      className="grid animate-pop gap-2 rounded-lg border bg-popover p-3 text-sm shadow-md"
    >
      <header className="flex items-center gap-2">
        <Avatar name={name} size={24} />
        <span className="min-w-0 flex-1 truncate font-medium">{name}</span>
        <IconButton icon={X} size="xs" label={t('dismiss', 'No note about {{name}}', { name })} onClick={onDismiss} />
      </header>
      <TextField
        hideLabel
        label={t('noteAbout', 'Note about {{name}}', { name })}
        placeholder={t('noteAbout', 'Note about {{name}}', { name })}
        maxLength={2000}
        value={note}
        onChange={setNote}
        onKeyDown={(event) => event.key === 'Enter' && void save()}
      />
      <Button size="sm" disabled={!note.trim()} loading={isSaving} onClick={save}>
        {t('saveNote', 'Save note')}
      </Button>
    </section>
  )
}
