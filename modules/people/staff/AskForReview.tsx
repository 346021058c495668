import { colon } from '~/packages/core/languages/colon'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { reasonOf } from '~/shared/notices/reasonOf'
import { useCaller } from '~/shared/records/useCaller'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { staffQueries } from './staffData'

type Asked = { id: string; legal_name: string; email: string | null }
type Props = { people: Asked[]; onDone?: () => void; onClose: () => void }

/** Asks people by mail to look their own details through. The mail is read here first. */
export function AskForReview({ people, onDone, onClose }: Props) {
  const { t } = useTranslation('staff')
  const queryClient = useQueryClient()
  const caller = useCaller()
  const { currentWorkspace } = useCurrentWorkspace()
  const { values, field } = useForm({ note: '' })
  const workspace = currentWorkspace?.name ?? ''
  const subject = t('ask.subject', 'Are your details at {{workspace}} still right?', { workspace })
  const message = [
    t(
      'ask.body',
      'Hello,\n\nplease look through your address, phone number and emergency contact, and correct what has changed. It takes a minute.',
    ),
    values.note.trim(),
    workspace,
  ]
    .filter(Boolean)
    .join('\n\n')

  const ask = useMutation({
    mutationFn: async () => {
      const { workspaceId, userId } = caller()
      const stamps = {
        profile_update_requested_at: new Date().toISOString(),
        profile_update_requested_by: userId,
        profile_update_completed_at: null,
      }
      const ids = people.map(({ id }) => id)
      await backendClient.from('employees').update(stamps).in('id', ids).throwOnError()
      const sent = people.map((person) =>
        callFunction('send-employee-email', { workspaceId, employeeId: person.id, subject, message }).then(
          () => [],
          (error: unknown) => [`${person.legal_name}${colon()}${reasonOf(error)}`],
        ),
      )
      return (await Promise.all(sent)).flat()
    },
    onSuccess: (failed) => {
      for (const name of staffQueries) void queryClient.invalidateQueries({ queryKey: [name] })
      const [total, lost] = [people.length, failed.length]
      const [first] = people
      if (lost > 0) {
        const title = t('ask.partly', 'Emailed {{sent}} of {{total}} — {{failed}} could not be sent.', {
          sent: total - lost,
          total,
          failed: lost,
        })
        showToast({ kind: 'error', title, text: failed.join('\n') })
      } else {
        const text =
          total === 1
            ? t('ask.doneOne', '{{name}} has been emailed a link to review their details.', { name: first?.legal_name })
            : t('ask.done', '{{count}} staff members have been emailed a link to review their details.', {
                count: total,
              })
        showToast({ title: t('ask.requested', 'Update requested'), text })
      }
      onDone?.()
      onClose()
    },
    meta: { failureTitle: t('ask.failed', 'Nobody was asked') },
  })
  return (
    <Dialog
      title={t('ask.open', 'Ask to review details')}
      onClose={onClose}
      action={{ label: t('ask.send', 'Send email'), loading: ask.isPending, onClick: () => ask.mutate() }}
    >
      <div className="grid gap-4">
        <Textarea {...field('note')} label={t('ask.note', 'Your own words')} />
        <section aria-labelledby="email-preview">
          <h3 id="email-preview" className="mb-1.5 text-sm font-medium">
            {t('ask.preview', 'Email preview')}
          </h3>
          <div className="rounded-md border bg-background px-4 py-3 text-sm">
            <p className="text-muted-foreground">
              {t('ask.to', 'To: ')}
              {people.length === 1
                ? people[0]?.legal_name
                : t('ask.recipients', {
                    defaultValue_one: '{{count}} recipient',
                    defaultValue_other: '{{count}} recipients',
                    count: people.length,
                  })}
            </p>
            <p className="text-muted-foreground">
              {t('ask.subjectLabel', 'Subject: ')}
              {subject}
            </p>
            <p className="mt-3 whitespace-pre-line">{message}</p>
          </div>
        </section>
      </div>
    </Dialog>
  )
}
