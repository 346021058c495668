import { useMutation } from '@tanstack/react-query'
import { Sparkles } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { spanOfForm, type EventFormValues } from './eventForm'

type Props = { values: EventFormValues; onChange: (changes: Partial<EventFormValues>) => void }

/** How long the agenda may take, in minutes. */
export function agendaMinutes(values: EventFormValues): number {
  const span = spanOfForm(values)
  return span ? Math.max(15, (span.end.getTime() - span.start.getTime()) / 60_000) : 60
}

/** What guests read, with an agenda that can be proposed. */
export function NotesFields({ values, onChange }: Props) {
  const { t } = useTranslation('comms')
  const workspaceId = useWorkspaceId()
  const people = useWorkspacePeople()
  const propose = useMutation({
    mutationFn: () =>
      callFunction('generate-meeting-agenda', {
        workspaceId,
        title: values.title,
        description: values.notes,
        attendees: [
          ...people.filter(({ id }) => values.invitedMemberIds.includes(id)).map(({ name }) => ({ name })),
          ...values.inviteeEmails.map((email) => ({ email })),
        ],
        meetingDuration: agendaMinutes(values),
      }),
    onSuccess: ({ agenda, isPlain }) => {
      if (!agenda) return
      onChange({ notes: [values.notes.trim(), agenda].filter(Boolean).join('\n\n') })
      showToast({
        title: t('eventForm.agendaGenerated', 'Agenda generated successfully!'),
        text: isPlain
          ? t(
              'eventForm.agendaPlain',
              'AI is not available here yet, so it only shares out the time. Put in your own points.',
            )
          : undefined,
      })
    },
    onError: (error) => {
      const isTooMuch = /429|rate limit/i.test(error.message)
      showToast({
        kind: 'error',
        title: isTooMuch
          ? t('eventForm.agendaRateLimit', 'Rate limit exceeded. Please try again later.')
          : t('eventForm.agendaFailed', 'Failed to generate agenda. Please try again.'),
      })
    },
    meta: { tellsFailure: true },
  })
  const [isTried, setTried] = useState(false)
  const ask = () => {
    setTried(true)
    if (values.title.trim()) propose.mutate()
  }
  return (
    <>
      <Textarea
        label={t('calendar.notes', 'Notes')}
        hideLabel
        placeholder={t('calendar.notesHint', 'What it is about. Guests read this, too')}
        rows={4}
        value={values.notes}
        onChange={(notes) => onChange({ notes })}
      />
      <div>
        <Button size="sm" loading={propose.isPending} onClick={ask}>
          <Sparkles size={14} className="text-purple-text" aria-hidden />
          {t('calendar.proposeAgenda', 'Propose an agenda')}
        </Button>
        {isTried && !values.title.trim() && (
          <p role="alert" className="mt-1.5 text-xs text-red-text">
            {t('eventForm.agendaTitleRequired', 'Enter a title first')}
          </p>
        )}
      </div>
    </>
  )
}
