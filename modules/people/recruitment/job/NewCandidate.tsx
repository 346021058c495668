import { sources } from '~/modules/people/recruitment/recruitment'
import { useCandidateChanges } from '~/modules/people/recruitment/useRecruitment'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isEmail } from '~/packages/core/people/isEmail'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { PhoneField } from '~/shared/people/PhoneField'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { NameOrder } from '~/shared/people/NameOrder'

type Props = { jobId: string; onClose: () => void }

/** Somebody who applied in another way than by the careers page. */
export function NewCandidate({ jobId, onClose }: Props) {
  const { t } = useTranslation('recruitment')
  const { add } = useCandidateChanges()
  const form = useForm(
    { first_name: '', last_name: '', email: '', phone: '', source: 'direct', cover_letter: '' },
    ({ first_name, last_name, email }) => ({
      first_name:
        ![first_name, last_name, email].some((part) => part.trim()) && t('candidate.nameless', 'Enter a name'),
      email: email.trim() !== '' && !isEmail(email) && t('candidate.noEmail', 'Enter an email address'),
    }),
  )
  const { field } = form
  return (
    <CreateDialog
      title={t('candidate.new', 'New Candidate')}
      action={t('candidate.add', 'Add candidate')}
      form={form}
      onCreate={(id) => add.mutateAsync({ id, requisition_id: jobId, ...writtenValues(form.values) })}
      onClose={onClose}
    >
      <NameOrder
        first={<TextField {...field('first_name')} label={t('candidate.firstName', 'First name')} />}
        last={<TextField {...field('last_name')} label={t('candidate.lastName', 'Last name')} />}
      />
      <TextField {...field('email')} type="email" label={t('candidate.email', 'Email')} />
      <PhoneField {...field('phone')} label={t('candidate.phone', 'Phone')} />
      <Select {...field('source')} label={t('candidate.source', 'Source')} options={useTextOptions(sources)} />
      <Textarea {...field('cover_letter')} rows={4} label={t('candidate.letter', 'What they wrote')} />
    </CreateDialog>
  )
}
