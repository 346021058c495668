/*
 * Shows the page behind a customer's link: a form for the job, a chat if the page has one, and
 * thanks once it was sent. JobIntakePage loads the page by its token and decides which of these
 * appears. IntakeForm keeps its entries through useEntries, which mirrors them into the tab's
 * storage. Files are uploaded as soon as they are chosen; submitting sends only what the server
 * returned for them, together with the entries.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { CircleCheck } from 'lucide-react'
import { useEffect, useState } from 'react'
import { dataUrlOf } from '~/packages/core/files/dataUrlOf'
import { defaultUploadPolicy, validateUploadFile, writeUploadLimits } from '~/packages/core/forms/uploadPolicy'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { readJson, tabText } from '~/packages/db/textStore'
import { ClosedLink, LinkEnded } from '~/shared/sharing/ClosedLink'
import { CustomerFrame } from '~/shared/sharing/CustomerFrame'
import { PhoneInput } from '~/shared/ui/PhoneInput'
import { Button } from '~/shared/ui/Button'
import { ErrorState } from '~/shared/ui/ErrorState'
import { FileDrop } from '~/shared/ui/FileDrop'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { askIntake, intakeQuery, type IntakeFile, type IntakePage } from './jobIntake'
import { SessionChatPane } from './SessionChatPane'

/** Where a customer describes a job, by a link of their own. */
export function JobIntakePage({ token }: { token: string }) {
  const { t } = useTranslation('intake')
  const query = useQuery(intakeQuery(token))
  // Shows the thanks right after sending, without loading the page again; page.isSent does so on a
  // later visit.
  const [hasSent, setSent] = useState(false)
  const { data: page, error } = query
  // Only while there is no page at all: if a later refetch fails, the query keeps its data and the
  // customer keeps the form.
  if (!page) {
    // A 404 means that the link leads nowhere, so trying again is not offered. Other errors get a
    // retry, and while loading the frame stays empty.
    if (error && 'status' in error && error.status === 404) return <LinkEnded />
    return (
      <ClosedLink>
        {error && (
          <ErrorState title={t('failed', 'The page could not be loaded')} onRetry={() => void query.refetch()} />
        )}
      </ClosedLink>
    )
  }
  // Handed to the chat as onRenew: loading the page again brings a new siteToken, or undefined if
  // that fails without older data or there is no chat.
  const renew = async () => (await query.refetch()).data?.chat?.siteToken
  return (
    <CustomerFrame title={t('title', 'Tell us what you need done')} workspace={page.workspace}>
      {hasSent || page.isSent ? (
        <Thanks />
      ) : (
        <main className="mx-auto grid w-full max-w-page items-start gap-8 px-4 py-8 md:px-6 lg:grid-cols-[minmax(0,1fr)_360px]">
          <IntakeForm token={token} page={page} onSent={() => setSent(true)} />
          {page.chat && (
            <div className="flex h-105 flex-col rounded-lg border bg-card">
              <h2 className="border-b px-4 py-3 text-sm font-semibold">{t('questions', 'Questions')}</h2>
              <SessionChatPane session={page.chat} onRenew={renew} />
            </div>
          )}
        </main>
      )}
    </CustomerFrame>
  )
}

function Thanks() {
  const { t } = useTranslation('intake')
  return (
    <main className="flex flex-1 flex-col items-center justify-center px-4 py-16 text-center">
      <CircleCheck size={32} aria-hidden className="text-green-text" />
      <output className="heading mt-4 block text-2xl">{t('thanks', 'Thank you, we have received your request')}</output>
      <p className="mt-2 text-muted-foreground">{t('thanksText', 'We will look at it and get back to you.')}</p>
    </main>
  )
}

/**
 * Flat, one string for each input, so that one helper can serve them all; the nesting the server
 * expects is made on submit.
 */
type Entries = {
  description: string
  service_type: string
  address: string
  preferred_dates: string
  name: string
  email: string
  phone: string
}

/** This tab keeps what was typed, also over a reload, until it was sent. */
function useEntries(token: string, { contact }: IntakePage) {
  // The token is part of the key, so two links opened in one tab do not share their entries.
  const place = `job:${token}`
  // The storage is read once, on the first render. Without kept entries the job starts blank and
  // the contact is filled from the page.
  const [kept, setKept] = useState<{ values: Entries; files: IntakeFile[] }>(
    () =>
      readJson(tabText.get(place)) ?? {
        values: { description: '', service_type: '', address: '', preferred_dates: '', ...contact },
        files: [],
      },
  )
  // Runs after each change, and void keeps the effect from returning a value that React would take
  // for a cleanup.
  useEffect(() => void tabText.set(place, JSON.stringify(kept)), [place, kept])
  // Call forget only after the last change: a later setKept would run the effect and write the
  // entries back.
  return { ...kept, setKept, forget: () => tabText.remove(place) }
}

type FormProps = { token: string; page: IntakePage; onSent: () => void }

function IntakeForm({ token, page, onSent }: FormProps) {
  const { t } = useTranslation('intake')
  const { values, files, setKept, forget } = useEntries(token, page)
  const [uploading, setUploading] = useState<string[]>([])
  const [isTried, setTried] = useState(false)
  // The hint waits for the first attempt to send and goes away as soon as something is typed.
  const isMissing = isTried && !values.description.trim()
  // Gives an input its value and its change handler. The update builds on the latest state, so
  // typing during an upload does not drop a file added meanwhile, nor the other way round.
  const field = (name: keyof Entries) => ({
    size: 'lg' as const,
    value: values[name],
    onChange: (value: string) => setKept((before) => ({ ...before, values: { ...before.values, [name]: value } })),
  })
  /** One after the other: a file that fails does not keep the next one back. */
  async function upload(chosen: File[]): Promise<void> {
    // The names still to do, with the current file first. While any are left, the file area and
    // the send button are disabled, so a request does not go out with a file missing.
    setUploading(chosen.map(({ name }) => name))
    for (const file of chosen) {
      const checked = validateUploadFile(file, defaultUploadPolicy)
      const failed = t('publicIntake.uploadFailed', "Couldn't upload {{file}}", { file: file.name })
      try {
        // Thrown within the try, so a refused file ends in the same message and the same step to
        // the next one as a failed upload. It is not read or sent.
        if (!checked.ok) throw new Error(checked.error)
        // oxlint-disable-next-line no-await-in-loop
        const body = { fileData: await dataUrlOf(file), fileName: file.name, fileType: file.type }
        // oxlint-disable-next-line no-await-in-loop
        const stored = await askIntake<IntakeFile>(token, 'upload', body)
        // The url also serves as the id for showing and removing a file, so a reply without one
        // counts as a failure.
        if (!stored.url) throw new Error(failed)
        setKept((before) => ({ ...before, files: [...before.files, stored] }))
      } catch (error) {
        // Only errors with a status and refusals by the check are shown in their own words.
        // Others, such as a lost connection, get the general text with the file's name.
        const told = error instanceof Error && ('status' in error || !checked.ok) ? error.message : ''
        showToast({ kind: 'error', title: told || failed })
      }
      // Runs after success and failure alike; otherwise the queue would never empty and the form
      // would stay disabled.
      setUploading((names) => names.slice(1))
    }
  }
  const submit = useMutation({
    mutationFn: async () => {
      // Name, email and phone move into contact; the other four entries stay at the top of
      // job_details.
      const { name, email, phone, ...job } = values
      const job_details = { ...job, contact: { name, email, phone } }
      const { success } = await askIntake<{ success?: boolean }>(token, 'submit', { job_details, attachments: files })
      // A reply without success is treated like a failed request. The message can be empty because
      // onError shows its own.
      if (!success) throw new Error('')
    },
    onSuccess: () => {
      // Forgets first, since onSent replaces this form with the thanks. After a failure the
      // entries stay, so the customer can try again.
      forget()
      onSent()
    },
    onError: () =>
      showToast({ kind: 'error', title: t('publicIntake.submitFailed', 'Something went wrong. Please try again.') }),
    meta: { tellsFailure: true },
  })
  const send = () => {
    // Set even when nothing is sent, as this is what lets the hint appear.
    setTried(true)
    // Spaces alone do not count as a description.
    if (values.description.trim()) return submit.mutate()
    // Takes the first textarea in the document; the form stands before the chat, so the
    // description has to remain the first one in it.
    document.querySelector('textarea')?.focus()
    return undefined
  }
  return (
    <form
      noValidate
      className="grid gap-5"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load the page anew.
        event.preventDefault()
        send()
      }}
    >
      <div>
        <h1 className="heading text-3xl">{t('title', 'Tell us what you need done')}</h1>
        <p className="mt-2 text-lg text-muted-foreground">
          {t('intro', 'Tell us what is to be done, and add photos if you have some.')}
        </p>
      </div>
      <Textarea
        {...field('description')}
        required
        rows={6}
        label={t('description', 'What is to be done?')}
        problem={isMissing ? t('publicIntake.describeFirst', 'Please describe the job first.') : undefined}
      />
      <FileDrop
        multiple
        label={t('photos', 'Photos and papers')}
        help={writeUploadLimits(defaultUploadPolicy)}
        uploads={[
          ...files.map(({ url, fileName }) => ({ id: url, name: fileName })),
          ...uploading.map((name, index) => ({ id: `${index} ${name}`, name, progress: index === 0 ? 0.5 : 0 })),
        ]}
        disabled={uploading.length > 0}
        onFiles={(chosen) => void upload(chosen)}
        onRemove={(id) => setKept((before) => ({ ...before, files: before.files.filter(({ url }) => url !== id) }))}
      />
      <div className="grid gap-5 sm:grid-cols-2">
        <TextField {...field('service_type')} label={t('kind', 'Kind of job')} />
        <TextField {...field('preferred_dates')} label={t('dates', 'When would it suit you?')} />
        <div className="sm:col-span-2">
          <TextField {...field('address')} label={t('address', 'Where')} autoComplete="street-address" />
        </div>
        <TextField {...field('name')} label={t('name', 'Your name')} autoComplete="name" />
        <TextField {...field('email')} type="email" label={t('email', 'Email')} autoComplete="email" />
        <PhoneInput
          {...field('phone')}
          countryCode={page.workspace.country}
          label={t('phone', 'Phone')}
          autoComplete="tel"
        />
      </div>
      <div>
        <Button type="submit" variant="primary" size="lg" loading={submit.isPending} disabled={uploading.length > 0}>
          {t('send', 'Send request')}
        </Button>
      </div>
    </form>
  )
}
