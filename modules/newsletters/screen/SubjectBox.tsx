import { useQuery } from '@tanstack/react-query'
import { sendersQuery } from '~/modules/growth/services/sendersQuery'
import { subjectField } from '~/modules/newsletters/checks/mend'
import { mailLimits, type MailFacts } from '~/modules/newsletters/content/newsletter'
import { usePageEditor } from '~/shared/builder/pageEditor'
import { useCompany } from '~/shared/builder/useCompany'
import { text } from '~/packages/core/text'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { Avatar } from '~/shared/ui/Avatar'
import { useNewsletter } from './newsletterEditor'

const labels = {
  subject: text('newsletter:subject.changed', 'Subject changed'),
  previewText: text('newsletter:previewLine.changed', 'Preview line changed'),
}

/** Subject and preview line, with how many signs of each an inbox shows. */
export function useEmailSubjectMetadata() {
  const mail = useNewsletter()
  const { facts } = useObservable(mail.content)
  const { subject, previewText } = facts
  const set = (field: keyof typeof labels) => (value: string) => {
    const now = mail.content.get()
    const next: MailFacts = { ...now.facts, [field]: value }
    mail.change(labels[field], { ...now, facts: next }, { goesOn: field })
  }
  return {
    subject,
    previewText,
    setSubject: set('subject'),
    setPreviewText: set('previewText'),
    subjectCharacterCount: subject.length,
    previewTextCharacterCount: previewText.length,
    isSubjectOverLimit: subject.length > mailLimits.subject,
    isPreviewTextOverLimit: previewText.length > mailLimits.previewText,
  }
}

type LineProps = {
  id?: string
  label: string
  value: string
  onChange: (value: string) => void
  limit: number
  isOver: boolean
  isReadOnly: boolean
}

function Line({ id, label, value, onChange, limit, isOver, isReadOnly }: LineProps) {
  return (
    <label className="flex h-10 items-center gap-3 border-b px-4 text-sm focus-within:bg-muted/50">
      <span className="w-16 shrink-0 truncate text-muted-foreground sm:w-36">{label}</span>
      <input
        id={id}
        value={value}
        readOnly={isReadOnly}
        maxLength={300}
        onChange={(event) => onChange(event.target.value)}
        className="min-w-0 flex-1 bg-transparent outline-none"
      />
      <span className={`tnum text-xs ${isOver ? 'font-medium text-amber-text' : 'text-muted-foreground'}`}>
        {value.length}/{limit}
      </span>
    </label>
  )
}

const cut = (words: string, limit: number) => (words.length > limit ? `${words.slice(0, limit).trimEnd()}…` : words)

/** What readers see of the mail before they open it. */
export function SubjectBox() {
  const { t } = useTranslation('newsletter')
  const { isReadOnly } = usePageEditor()
  const company = useCompany()
  const { data: senders } = useQuery(sendersQuery(useWorkspaceId()))
  // Whom the composer proposes later.
  const name = senders?.[0]?.name ?? company.name
  const icon = name === company.name ? company.icon : undefined
  const mail = useEmailSubjectMetadata()
  return (
    <section
      aria-label={t('inbox.label', 'In the inbox')}
      className="mx-auto w-full max-w-160 shrink-0 overflow-hidden rounded-lg bg-card shadow-xs"
    >
      <Line
        id={subjectField}
        label={t('subject.label', 'Subject')}
        value={mail.subject}
        onChange={mail.setSubject}
        limit={mailLimits.subject}
        isOver={mail.isSubjectOverLimit}
        isReadOnly={isReadOnly}
      />
      <Line
        label={t('previewLine.label', 'Preview text')}
        value={mail.previewText}
        onChange={mail.setPreviewText}
        limit={mailLimits.previewText}
        isOver={mail.isPreviewTextOverLimit}
        isReadOnly={isReadOnly}
      />
      <div className="flex items-center gap-3 px-4 py-2.5 text-sm max-sm:hidden">
        {icon ? (
          <img src={icon} alt="" className="size-8 shrink-0 rounded-md object-contain" />
        ) : (
          <Avatar name={name} size={32} />
        )}
        <div className="min-w-0 flex-1">
          <div className="font-semibold">{name}</div>
          <div className="truncate">
            {cut(mail.subject, mailLimits.subject) || t('inbox.noSubject', 'No subject')}{' '}
            <span className="text-muted-foreground">{cut(mail.previewText, mailLimits.previewText)}</span>
          </div>
        </div>
        <span className="self-start text-xs text-muted-foreground">{t('inbox.label', 'In the inbox')}</span>
      </div>
    </section>
  )
}
