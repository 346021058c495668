/*
 * Rejects a candidate with a private reason and, if wanted, a mail in a language that can be
 * changed. Three components follow each other, each waiting for what the next one needs: first the
 * written language looked up by the candidate's address, then the letter texts in that language,
 * then the form itself. The reason lives in the middle component and the mail in the innermost,
 * because the innermost is built anew for another language. Nothing is sent from here: the trimmed
 * answer goes to onReject, and the caller reports progress through isSending.
 */
import { useState } from 'react'
import { candidateName, type Candidate } from '~/modules/people/recruitment/recruitment'
import type { RejectionMail } from '~/modules/people/recruitment/useRecruitment'
import type { Letter } from '~/packages/core/languages/letterIn'
import { useLetter } from '~/packages/core/languages/useLetter'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { LetterLanguage } from '~/shared/customers/LetterLanguage'
import { useWrittenLanguage } from '~/shared/customers/useWrittenLanguage'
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

/** Asks why somebody was rejected, which only HR reads, and offers a mail to them, in their language. */
export function RejectDialog(props: Props) {
  const known = useWrittenLanguage(props.candidate.email)
  // Undefined means that the language is not known yet, so nothing is drawn. Null passes, as
  // Rejection accepts it and useLetter deals with it.
  return known !== undefined && <Rejection {...props} known={known} />
}

function Rejection({ known, ...props }: Props & { known: string | null }) {
  const { letter, setLanguage } = useLetter(known)
  // Held above the form, so that a typed reason outlives a change of language.
  const [reason, setReason] = useState('')
  if (!letter) return null
  // The key makes React mount a new form when the language changes. useForm then begins again with
  // the subject and text of the new letter, and edits to the old mail and the state of its switch
  // go with the old form.
  return <RejectForm key={letter.language} {...props} {...{ letter, setLanguage, reason, setReason }} />
}

type FormProps = Props & {
  letter: Letter
  setLanguage: (language: string) => void
  reason: string
  setReason: (reason: string) => void
}

function RejectForm({ candidate, isSending, onClose, onReject, letter, setLanguage, reason, setReason }: FormProps) {
  const { t } = useTranslation('recruitment')
  const { settings } = useWorkspaceSettings('careers_page')
  const { currentWorkspace } = useCurrentWorkspace()
  // A company name that is missing, empty or not a string gives way to the name of the workspace,
  // and that to an empty string.
  const company = (typeof settings.company_name === 'string' && settings.company_name) || (currentWorkspace?.name ?? '')
  const facts = { name: candidate.first_name ?? '', company }
  // Without an address, writes begins as false and its switch is not drawn, so no mail can be
  // asked for. The second function gives a message or false for each field, and a mail that is
  // switched off is not checked.
  const { values, field, check } = useForm(
    {
      writes: Boolean(candidate.email),
      subject: letter.t('letters:reject.subject', 'Your application to {{company}}', facts),
      text: letter.t(
        'letters:reject.mail',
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
    // Undefined tells the caller that no mail is wanted. A reason of blanks only becomes null.
    const mail = values.writes ? { subject: values.subject.trim(), text: values.text.trim() } : undefined
    onReject(reason.trim() || null, mail)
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
          value={reason}
          onChange={setReason}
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
            <span className="-ms-2.5 -mt-3">
              <LetterLanguage value={letter.language} onChange={setLanguage} />
            </span>
          </>
        )}
      </div>
    </Dialog>
  )
}
