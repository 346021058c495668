import { candidateName, type Candidate } from '~/modules/people/recruitment/recruitment'
import type { RejectionMail } from '~/modules/people/recruitment/useRecruitment'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { Switch } from '~/shared/ui/Switch'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'

type Props = {
  candidate: Pick<Candidate, 'first_name' | 'last_name' | 'email'>
  isSending: boolean
  /** Closed without an answer, the candidate stays where they were. */
  onClose: () => void
  onReject: (reason: string | null, mail: RejectionMail | undefined) => void
}

/** Asks why somebody was rejected, which only HR reads, and offers a mail to them. */
export function RejectDialog({ candidate, isSending, onClose, onReject }: Props) {
  const { t } = useTranslation('recruitment')
  const { settings } = useWorkspaceSettings('careers_page')
  const { currentWorkspace } = useCurrentWorkspace()
  const company = (typeof settings.company_name === 'string' && settings.company_name) || (currentWorkspace?.name ?? '')
  const facts = { name: candidate.first_name ?? '', company }
  const { values, field, check } = useForm(
    {
      reason: '',
      writes: Boolean(candidate.email),
      subject: t('reject.subject', 'Your application to {{company}}', facts),
      text: t(
        'reject.mail',
        'Hello {{name}},\n\nThank you for your application and the time you took for it. We have decided to go on with other candidates this time.\n\nWe wish you all the best.\n\n{{company}}',
        facts,
      ),
    },
    ({ writes, subject, text }) => ({
      subject: writes && !subject.trim() && t('reject.subjectless', 'Enter a subject'),
      text: writes && !text.trim() && t('reject.textless', 'Write something, or switch the email off'),
    }),
  )
  const reject = () => {
    if (!check()) return
    const mail = values.writes ? { subject: values.subject.trim(), text: values.text.trim() } : undefined
    onReject(values.reason.trim() || null, mail)
  }
  return (
    <Dialog
      title={t('reject.title', 'Reject {{name}}', { name: candidateName(candidate) })}
      onClose={onClose}
      action={{
        label: values.writes ? t('reject.send', 'Reject and send email') : t('reject.action', 'Reject'),
        loading: isSending,
        onClick: reject,
      }}
    >
      <div className="grid gap-4">
        <TextField
          {...field('reason')}
          label={t('reject.why', 'Why not this person?')}
          help={t('reject.private', 'Only HR reads this')}
        />
        {candidate.email && (
          <Switch {...field('writes')} label={t('reject.write', 'Tell them by email')} help={candidate.email} />
        )}
        {values.writes && (
          <>
            <TextField {...field('subject')} required label={t('reject.subjectLabel', 'Subject')} />
            <Textarea {...field('text')} required rows={9} label={t('reject.textLabel', 'Message')} />
          </>
        )}
      </div>
    </Dialog>
  )
}
