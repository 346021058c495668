import { CalendarClock } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { MomentDialog } from '~/shared/moments/MomentDialog'
import { Button } from '~/shared/ui/Button'
import { useNow } from '~/shared/ui/useNow'
import { TextField } from '~/shared/ui/TextField'
import { type MeetingListItem, meetingDateLabel } from './meetingList'

type Props = {
  meeting: MeetingListItem
  onSave: (title: string, at: string | null) => void
  onCancel: () => void
  isPending: boolean
}

/** Title and time of a meeting, changed where it stands in the list. */
export function MeetingInlineEditor({ meeting, onSave, onCancel, isPending }: Props) {
  const { t, i18n } = useTranslation('meeting')
  const [title, setTitle] = useState(meeting.title)
  const [at, setAt] = useState(meeting.scheduledAt)
  const [isChoosing, setChoosing] = useState(false)
  const now = useNow()
  const when = t('meetings.list.pickTime', 'Pick a date and time')
  return (
    <form
      className="grid gap-2 px-4 py-3"
      onSubmit={(event) => {
        event.preventDefault()
        if (title.trim()) onSave(title.trim(), at)
      }}
    >
      <TextField
        label={t('meetings.list.titlePlaceholder', 'Meeting title')}
        hideLabel
        placeholder={t('meetings.list.titlePlaceholder', 'Meeting title')}
        autoComplete="off"
        autoFocus
        value={title}
        onChange={setTitle}
        onKeyDown={({ key }) => key === 'Escape' && onCancel()}
        problem={title.trim() ? undefined : t('meetings.list.untitled', 'Enter a title')}
      />
      <div className="flex flex-wrap items-center gap-2">
        <Button icon={CalendarClock} onClick={() => setChoosing(true)}>
          {meetingDateLabel(at, i18n.language) || when}
        </Button>
        <span className="flex-1" />
        <Button variant="ghost" onClick={onCancel}>
          {t('cancel', 'Cancel')}
        </Button>
        <Button type="submit" variant="primary" loading={isPending} disabled={!title.trim()}>
          {t('meetings.list.save', 'Save')}
        </Button>
      </div>
      {isChoosing && (
        <MomentDialog
          title={when}
          action={t('meetings.list.choose', 'Choose')}
          first={at ? new Date(at) : now}
          onChoose={(date) => setAt(date.toISOString())}
          onClose={() => setChoosing(false)}
        />
      )}
    </form>
  )
}
