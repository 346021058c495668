import { useMutation } from '@tanstack/react-query'
import { useState, type SubmitEvent } from 'react'
import { dataUrlOf } from '~/packages/core/files/dataUrlOf'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isEmail } from '~/packages/core/people/isEmail'
import { useForm } from '~/shared/records/useForm'
import { PhoneInput } from '~/shared/ui/PhoneInput'
import { reasonOf } from '~/shared/notices/reasonOf'
import { Button } from '~/shared/ui/Button'
import { FileDrop } from '~/shared/ui/FileDrop'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { useUnloadQuestion } from '~/shared/ui/useUnloadQuestion'
import { apply, type OpenJob } from './openJobs'
import { NameOrder } from '~/shared/people/NameOrder'

type Props = { job: OpenJob; workspace: string; country: string | null | undefined; onApplied: () => void }

const read = async (file: File) => ({
  type: /\.(\w+)$/.exec(file.name)?.[1]?.toLowerCase() ?? '',
  data: (await dataUrlOf(file)).replace(/^[^,]*,/, ''),
})

/** Who applies, what they want to say, and their CV. All of it stays if it cannot be sent. */
export function ApplyForm({ job, workspace, country, onApplied }: Props) {
  const { t } = useTranslation('jobs')
  const [id] = useState(() => crypto.randomUUID())
  const [cv, setCv] = useState<File>()
  const { values, field, check, isChanged } = useForm(
    { first_name: '', last_name: '', email: '', phone: '', cover_letter: '' },
    ({ first_name, email }) => ({
      first_name: !first_name.trim() && t('noFirstName', 'Enter your first name'),
      email: !isEmail(email) && t('noEmail', 'Enter your email address'),
    }),
  )
  const send = useMutation({
    mutationFn: async () => apply(workspace, { ...values, id, job: job.id, cv: cv ? await read(cv) : null }),
    onSuccess: onApplied,
    meta: { tellsFailure: true },
  })
  useUnloadQuestion(!send.isSuccess && (isChanged() || cv !== undefined))
  const submit = (event: SubmitEvent) => {
    event.preventDefault()
    if (check()) send.mutate()
  }
  return (
    <form noValidate onSubmit={submit} className="mt-8 grid gap-4 sm:grid-cols-2 sm:*:has-[textarea]:col-span-2">
      <NameOrder
        first={
          <TextField
            {...field('first_name')}
            required
            size="lg"
            label={t('firstName', 'First name')}
            autoComplete="given-name"
          />
        }
        last={
          <TextField {...field('last_name')} size="lg" label={t('lastName', 'Last name')} autoComplete="family-name" />
        }
      />
      <TextField {...field('email')} required size="lg" type="email" label={t('email', 'Email')} autoComplete="email" />
      <PhoneInput {...field('phone')} countryCode={country} size="lg" label={t('phone', 'Phone')} autoComplete="tel" />
      <Textarea {...field('cover_letter')} rows={7} label={t('letter', 'Why is this the right job for you?')} />
      <div className="sm:col-span-2">
        <FileDrop
          label={t('cv', 'CV')}
          help={t('cvHelp', 'A PDF, a Word file or a photo of at most 8 MB')}
          accept=".pdf,.doc,.docx,.jpg,.jpeg,.png"
          maxBytes={8 * 1024 * 1024}
          uploads={cv ? [{ id: 'cv', name: cv.name }] : []}
          onFiles={([file]) => setCv(file)}
          onRemove={() => setCv(undefined)}
        />
      </div>
      {send.isError && (
        <p role="alert" className="rounded-md bg-red-soft px-4 py-3 text-sm text-red-text sm:col-span-2">
          {reasonOf(send.error) || t('notSent', 'The application could not be sent. Try again.')}
        </p>
      )}
      <div>
        <Button type="submit" variant="primary" size="lg" loading={send.isPending}>
          {t('send', 'Send application')}
        </Button>
      </div>
    </form>
  )
}
