import { Copy } from 'lucide-react'
import { useState, type SubmitEvent } from 'react'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { buildSettings } from '~/packages/core/buildSettings'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { draftLink, earlyAccessDraft, focusAreas, helpDraft, issueTypes, type Draft, type Writer } from './campaign'
import { campaignAccent } from './CampaignThemeStyle'
import { countCampaignUse } from './countCampaignUse'

/** Opens a prepared mail. Nobody knows whether it is sent, or whether a mail program is there: the text stays to be copied. */
function useDraft() {
  const [draft, setDraft] = useState<Draft>()
  const open = (next: Draft) => {
    location.href = draftLink(next)
    setDraft(next)
  }
  return { draft, open, back: () => setDraft(undefined) }
}

/** Whoever is signed in need not say who they are. */
function signedInWriter(): Writer {
  const session = getOmnarSession()
  return { name: session?.display_name ?? '', email: session?.email ?? '' }
}

function WriterFields({ writer, onChange }: { writer: Writer; onChange: (changes: Writer) => void }) {
  const { t } = useTranslation('studio')
  return (
    <>
      <TextField
        label={t('tessalyMigrationPreview.support.form.name', 'Name')}
        autoComplete="name"
        value={writer.name ?? ''}
        onChange={(name) => onChange({ name })}
      />
      <TextField
        label={t('tessalyMigrationPreview.support.form.email', 'Email')}
        type="email"
        autoComplete="email"
        value={writer.email ?? ''}
        onChange={(email) => onChange({ email })}
      />
      <TextField
        label={t('tessalyMigrationPreview.support.form.marketCenter', 'Market Center')}
        value={writer.marketCenter ?? ''}
        onChange={(marketCenter) => onChange({ marketCenter })}
      />
    </>
  )
}

/** What somebody fills in who asks for help with the move, and the mail that comes of it. */
function useHelpForm() {
  const { t } = useTranslation('studio')
  const { draft, open, back } = useDraft()
  const [writer, setWriter] = useState(signedInWriter)
  const [issueType, setIssueType] = useState(issueTypes[0]!.value)
  const [message, setMessage] = useState('')
  const submitMigrationHelpForm = (event?: SubmitEvent) => {
    event?.preventDefault()
    countCampaignUse('tessaly_migration_help_clicked', 'support_form_submit', { issueType })
    open(helpDraft(t, { ...writer, issueType, message }))
  }
  const fields = draft ? (
    <DraftReady draft={draft} onBack={back} />
  ) : (
    <div className="grid gap-4">
      <WriterFields writer={writer} onChange={(changes) => setWriter({ ...writer, ...changes })} />
      <Select
        label={t('tessalyMigrationPreview.support.form.issueType', 'Issue type')}
        options={issueTypes.map(({ value, label }) => ({ value, label: t(label.key, label.english) }))}
        value={issueType}
        onChange={setIssueType}
      />
      <Textarea
        label={t('tessalyMigrationPreview.support.form.message', 'Message')}
        rows={5}
        value={message}
        onChange={setMessage}
      />
    </div>
  )
  return { fields, isDrafted: draft !== undefined, submitMigrationHelpForm }
}

export function HelpForm() {
  const { fields, isDrafted, submitMigrationHelpForm } = useHelpForm()
  return (
    <form onSubmit={submitMigrationHelpForm} className="grid gap-4">
      {fields}
      {!isDrafted && <PrepareButton />}
    </form>
  )
}

/** The same over the page on which something went wrong. */
export function HelpDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('studio')
  const { fields, isDrafted, submitMigrationHelpForm } = useHelpForm()
  return (
    <Dialog
      accent={campaignAccent}
      title={t('tessalyMigrationPreview.support.title', 'Get help with your move')}
      onClose={onClose}
      action={
        isDrafted
          ? undefined
          : {
              label: t('tessalyMigrationPreview.draft.prepare', 'Prepare email'),
              onClick: () => submitMigrationHelpForm(),
            }
      }
    >
      {fields}
    </Dialog>
  )
}

/** Asks to be among the first who get what is to come. */
export function EarlyAccessForm() {
  const { t } = useTranslation('studio')
  const { draft, open, back } = useDraft()
  const [writer, setWriter] = useState(signedInWriter)
  const [areas, setAreas] = useState<string[]>([])
  const [comment, setComment] = useState('')
  const submitEarlyAccessForm = (event: SubmitEvent) => {
    event.preventDefault()
    countCampaignUse('tessaly_migration_early_access_clicked', 'early_access_form_submit', { focusAreas: areas })
    open(earlyAccessDraft(t, { ...writer, areas, comment }))
  }
  if (draft) return <DraftReady draft={draft} onBack={back} />
  return (
    <form onSubmit={submitEarlyAccessForm} className="grid gap-4">
      <WriterFields writer={writer} onChange={(changes) => setWriter({ ...writer, ...changes })} />
      <fieldset className="grid gap-2.5">
        <legend className="mb-2 text-sm font-medium">
          {t('tessalyMigrationPreview.comingSoon.form.question', 'What should the simplified agent app help you with?')}
        </legend>
        {focusAreas.map(({ value, label }) => (
          <Checkbox
            key={value}
            label={t(label.key, label.english)}
            value={areas.includes(value)}
            onChange={(isOn) => setAreas(isOn ? [...areas, value] : areas.filter((one) => one !== value))}
          />
        ))}
      </fieldset>
      <Textarea
        label={t('tessalyMigrationPreview.comingSoon.form.comment', 'Optional comment')}
        value={comment}
        onChange={setComment}
      />
      <PrepareButton />
    </form>
  )
}

function PrepareButton() {
  const { t } = useTranslation('studio')
  return (
    <span>
      <Button type="submit" variant="primary" size="lg">
        {t('tessalyMigrationPreview.draft.prepare', 'Prepare email')}
      </Button>
    </span>
  )
}

function DraftReady({ draft: { subject, body }, onBack }: { draft: Draft; onBack: () => void }) {
  const { t } = useTranslation('studio')
  const [copied, setCopied] = useState<string>()
  const { supportEmail } = buildSettings.tessaly
  const copy = async (text: string) => {
    if (await copyTextToClipboard(text)) setCopied(text)
  }
  const copyButton = (text: string, label: string) => (
    <Button size="sm" icon={Copy} onClick={() => void copy(text)}>
      {copied === text ? t('tessalyMigrationPreview.draft.copied', 'Copied') : label}
    </Button>
  )
  return (
    <section className="grid gap-4">
      <div>
        <h2 className="heading text-lg">{t('tessalyMigrationPreview.draft.ready', 'Your draft is ready')}</h2>
        <p className="mt-1 text-sm text-muted-foreground">
          {t(
            'tessalyMigrationPreview.draft.readyText',
            'Send it from your mail program. If none has opened, copy the address and the text.',
          )}
        </p>
      </div>
      <p className="flex flex-wrap items-center gap-3 text-sm">
        <span className="font-medium wrap-anywhere">{supportEmail}</span>
        {copyButton(supportEmail, t('tessalyMigrationPreview.draft.copyAddress', 'Copy address'))}
      </p>
      <pre className="max-h-72 overflow-auto rounded-md bg-muted p-3 font-sans text-sm whitespace-pre-wrap">
        {`${subject}\n\n${body}`}
      </pre>
      <span className="flex flex-wrap gap-2">
        {copyButton(`${subject}\n\n${body}`, t('tessalyMigrationPreview.draft.copyText', 'Copy text'))}
        <Button size="sm" variant="ghost" onClick={onBack}>
          {t('tessalyMigrationPreview.draft.change', 'Change it')}
        </Button>
      </span>
    </section>
  )
}
