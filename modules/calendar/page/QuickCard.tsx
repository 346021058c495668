import { useTranslation } from '~/packages/core/languages/useTranslation'
import { spanOfForm, type EventFormValues } from '~/modules/calendar/services/form/eventForm'
import { GuestPicker } from '~/modules/calendar/services/form/GuestList'
import { Person } from '~/shared/people/Person'
import { Button } from '~/shared/ui/Button'
import { TextField } from '~/shared/ui/TextField'

type Props = {
  values: EventFormValues
  onChange: (changes: Partial<EventFormValues>) => void
  onSave: () => void
  onMore: () => void
}

/** What most events need: a title, the time that was drawn, and guests. */
export function QuickCard({ values, onChange, onSave, onMore }: Props) {
  const { t, i18n } = useTranslation('comms')
  const span = spanOfForm(values)
  const time = new Intl.DateTimeFormat(i18n.language, {
    weekday: 'long',
    month: 'long',
    day: 'numeric',
    ...(!values.allDay && { hour: 'numeric', minute: '2-digit' }),
  })
  return (
    <form
      noValidate
      onSubmit={(event) => {
        event.preventDefault()
        onSave()
      }}
      className="grid gap-3"
    >
      <TextField
        label={t('calendar.title', 'Title')}
        hideLabel
        placeholder={t('calendar.titleHint', 'What is it about?')}
        autoComplete="off"
        // Somebody has just drawn it, to write its title.
        // oxlint-disable-next-line jsx-a11y/no-autofocus
        autoFocus
        value={values.title}
        onChange={(title) => onChange({ title })}
      />
      {span && (
        <p className="tnum text-sm text-muted-foreground">
          {time.formatRange(span.start, values.allDay ? new Date(span.end.getTime() - 60_000) : span.end)}
        </p>
      )}
      <GuestPicker {...{ values, onChange }} />
      {(values.invitedMemberIds.length > 0 || values.inviteeEmails.length > 0) && (
        <ul className="flex flex-wrap gap-x-3 gap-y-1 text-sm">
          {values.invitedMemberIds.map((id) => (
            <li key={id}>
              <Person id={id} />
            </li>
          ))}
          {values.inviteeEmails.map((email) => (
            <li key={email}>{email}</li>
          ))}
        </ul>
      )}
      <div className="flex justify-end gap-2">
        <Button variant="ghost" onClick={onMore}>
          {t('calendar.moreFields', 'More')}
        </Button>
        <Button type="submit" variant="primary">
          {t('calendar.create', 'Create event')}
        </Button>
      </div>
    </form>
  )
}
