import { useQuery } from '@tanstack/react-query'
import { Send } from 'lucide-react'
import { useMemo, useRef, useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { messageHtml } from '~/packages/core/marketing/campaignMail'
import { isEmail } from '~/packages/core/people/isEmail'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { Page } from '~/shared/ui/Page'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { sendersQuery } from '~/modules/growth/campaigns/campaignsData'
import { MailPreview } from '~/modules/growth/campaigns/MailPreview'
import { AudienceField } from './AudienceField'
import type { Composed } from './composed'
import { InsertFieldMenu } from './InsertFieldMenu'
import { readersQuery } from './peopleData'

type Props = {
  title: string
  /** The way back, before the title. */
  path?: ReactNode
  mail: Composed
  /** Of a mail that was designed elsewhere. */
  designed?: string
  onChange: (changes: Partial<Composed>) => void
  onSave: () => Promise<unknown>
  onSend: () => Promise<unknown>
}

/** Where a mail to many is written, beside how one of them will read it. */
export function Composer({ title, path, mail, designed = '', onChange, onSave, onSend }: Props) {
  const { t } = useTranslation('marketing')
  const { data: found = [] } = useQuery(readersQuery(useWorkspaceId(), mail.to))
  const readers = mail.to === 'people' ? mail.people.slice(0, 8) : found
  const html = useMemo(() => (mail.message === null ? designed : messageHtml(mail.message)), [mail.message, designed])
  const [isTried, setTried] = useState(false)
  const isWrong = mail.reply_to.trim() !== '' && !isEmail(mail.reply_to)
  const checked = (act: () => Promise<unknown>) => async () => {
    setTried(isWrong)
    if (!isWrong) await act()
  }
  return (
    <Page
      title={title}
      path={path}
      actions={
        <>
          <Button onClick={checked(onSave)} loading={false}>
            {t('saveDraft', 'Save draft')}
          </Button>
          <Button variant="primary" icon={Send} onClick={checked(onSend)} loading={false}>
            {t('send', 'Send…')}
          </Button>
        </>
      }
    >
      <div className="grid max-w-page grid-cols-1 gap-8 pt-2 xl:grid-cols-[minmax(0,26rem)_minmax(0,42.5rem)]">
        <div className="grid grid-cols-1 content-start gap-4">
          <AudienceField value={mail} onChange={onChange} />
          <Sender mail={mail} onChange={onChange} isWrong={isTried && isWrong} />
          <WithFields value={mail.subject} onChange={(subject) => onChange({ subject })}>
            {(field) => <TextField {...field} label={t('subject', 'Subject')} autoComplete="off" />}
          </WithFields>
          {mail.message !== null && (
            <WithFields value={mail.message} onChange={(message) => onChange({ message })}>
              {(field) => <Textarea {...field} label={t('message', 'Message')} rows={12} />}
            </WithFields>
          )}
        </div>
        <MailPreview subject={mail.subject} html={html} readers={readers} />
      </div>
    </Page>
  )
}

/** Another address brings its name along, unless somebody typed one. */
function Sender({ mail, onChange, isWrong }: Pick<Props, 'mail' | 'onChange'> & { isWrong: boolean }) {
  const { t } = useTranslation('marketing')
  const { currentWorkspace } = useCurrentWorkspace()
  const { data: senders } = useQuery(sendersQuery(useWorkspaceId()))
  if (!senders) return null
  const options = [
    ...senders.map(({ email, name }) => ({ value: email, label: email, note: name })),
    { value: '', label: t('platformSender', 'An address of the platform') },
  ]
  const known = (address: string | null) => senders.find(({ email }) => email === address)
  const before = known(mail.from_email)
  const choose = (from_email: string) => {
    const next = known(from_email)
    onChange({
      from_email,
      ...(mail.from_name === (before?.name ?? '') && { from_name: next?.name ?? '' }),
      ...(mail.reply_to === (before?.reply_to ?? '') && { reply_to: next?.reply_to ?? '' }),
    })
  }
  return (
    <div className="grid gap-4 sm:grid-cols-2">
      <div className="sm:col-span-2">
        <Select label={t('from', 'From')} options={options} value={mail.from_email ?? ''} onChange={choose} />
      </div>
      <TextField
        label={t('senderName', 'Name of the sender')}
        placeholder={currentWorkspace?.name}
        autoComplete="off"
        value={mail.from_name}
        onChange={(from_name) => onChange({ from_name })}
      />
      <TextField
        label={t('replyTo', 'Answers go to')}
        type="email"
        placeholder={mail.from_email ?? undefined}
        problem={isWrong ? t('addressWrong', 'Enter an email address') : undefined}
        value={mail.reply_to}
        onChange={(reply_to) => onChange({ reply_to })}
      />
    </div>
  )
}

type FieldProps = {
  value: string
  onChange: (text: string) => void
  children: (field: { value: string; onChange: (text: string) => void }) => ReactNode
}

/** A text with a menu that puts words of the reader where the cursor stands. */
function WithFields({ value, onChange, children }: FieldProps) {
  const box = useRef<HTMLDivElement>(null)
  const insert = (token: string) => {
    const field = box.current?.querySelector<HTMLInputElement | HTMLTextAreaElement>('input, textarea')
    const start = field?.selectionStart ?? value.length
    onChange(value.slice(0, start) + token + value.slice(field?.selectionEnd ?? start))
    // After the menu has given the focus back.
    requestAnimationFrame(() => {
      field?.focus()
      field?.setSelectionRange(start + token.length, start + token.length)
    })
  }
  return (
    <div ref={box} className="relative">
      {children({ value, onChange })}
      <span className="absolute end-0 -top-1">
        <InsertFieldMenu onInsert={insert} />
      </span>
    </div>
  )
}
