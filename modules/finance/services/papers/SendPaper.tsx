import { useQuery } from '@tanstack/react-query'
import { File as FileIcon } from 'lucide-react'
import { useEffect, useRef, useState, type ReactNode } from 'react'
import { useMailContacts } from '~/shared/customers/useMailContacts'
import { LetterLanguage } from '~/shared/customers/LetterLanguage'
import { useWrittenLanguage } from '~/shared/customers/useWrittenLanguage'
import { paperLinkLine } from '~/packages/core/documents/buildInvoiceEmailMessage'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { languageName } from '~/packages/core/languages/languageName'
import type { Letter } from '~/packages/core/languages/letterIn'
import { useLetter } from '~/packages/core/languages/useLetter'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { splitSignature } from '~/packages/core/mail/signatureBlock'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { textOf } from '~/packages/core/markup/textOf'
import { useMailSignature } from '~/shared/signatures/useMailSignature'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Checkbox } from '~/shared/ui/Checkbox'
import type { ComposedMail } from '~/shared/writing/composer/composedMail'
import { EmailComposer } from '~/shared/writing/EmailComposer'

/** The editor may write the same text in other markup, and the signature comes by itself. */
const writtenIn = ({ subject, bodyHtml }: ComposedMail) =>
  JSON.stringify([subject, textOf(splitSignature(bodyHtml).body)])
const wordsOf = (mail: ComposedMail) => JSON.stringify([writtenIn(mail), mail.to, mail.cc, mail.bcc])

/** The mail that takes a paper along, as somebody has written it. */
export type PaperWords = Record<'to' | 'cc' | 'bcc', string[]> &
  Record<'subject' | 'message' | 'html' | 'language' | 'request_id', string> & { selfCopy: boolean }

/** From where papers leave: the mailbox of a department, or the person's own. */
const mailboxQuery = (workspaceId: string, departments: string[]) =>
  backendQuery(['mail-mailboxes', workspaceId, 'papers', ...departments], () =>
    backendClient.rpc(
      'mailbox_to_write_from',
      { p_workspace_id: workspaceId, p_departments: departments },
      { get: true },
    ),
  )

export type WrittenPaper = {
  /** What is sent: "INV-00002". The file is called so. */
  name: string
  subject: string
  /** What the mail says at first, with empty lines between its paragraphs. */
  text: string
  /** What the button in the mail says, where the paper can be read online. */
  link?: string
}

type Props = {
  to: string | null | undefined
  /** That of its reader, where it is known. */
  language: string | null | undefined
  /** Where its reader is. */
  country?: string
  /** Writes the mail in the language of its reader. */
  write: (letter: Letter) => WrittenPaper
  departments: string[]
  /** Something that should be put right before it goes out. */
  warning?: ReactNode
  /** Sends it. What it throws is said, and the mail stays open; false: it was thought better of. */
  onSend: (mail: PaperWords, paper: WrittenPaper) => Promise<unknown>
  onClose: () => void
}

/** The mail with which a paper goes out: all of it is there, and can be changed. */
export function SendPaper({ language, ...props }: Props) {
  const known = useWrittenLanguage(language ? null : props.to)
  return known !== undefined && <PaperLetter {...props} language={language || known} />
}

function PaperLetter({ language, country, ...props }: Props) {
  const { letter, setLanguage } = useLetter(language, country)
  /** Whom somebody has named before they chose another language. */
  const [people, setPeople] = useState<People>({ to: props.to ?? '', cc: '', bcc: '', selfCopy: false })
  if (!letter) return null
  const onLanguage = (next: string, sentTo: People) => {
    setPeople(sentTo)
    setLanguage(next)
  }
  return <PaperMail key={letter.language} {...props} {...{ letter, people, onLanguage }} />
}

type People = Record<'to' | 'cc' | 'bcc', string> & { selfCopy: boolean }
type MailProps = Omit<Props, 'language' | 'country' | 'to'> & {
  letter: Letter
  people: People
  onLanguage: (language: string, people: People) => void
}

function PaperMail({ letter, people: sentTo, onLanguage, write, departments, warning, onSend, onClose }: MailProps) {
  const { t } = useTranslation('sales')
  const workspaceId = useWorkspaceId()
  const people = useMailContacts(workspaceId)
  const { data: [mailbox] = [] } = useQuery(mailboxQuery(workspaceId, departments))
  const signature = useMailSignature(workspaceId, mailbox)
  const [selfCopy, setSelfCopy] = useState(sentTo.selfCopy)
  /** What it began with, and what it has become. */
  const written = useRef<{ first: ComposedMail; last: ComposedMail }>(undefined)
  /** The page below may take a moment to close it, in which somebody presses again. */
  const isSent = useRef(false)
  /** Whoever has gone on to another page meanwhile keeps the address of that one. */
  const isHere = useRef(false)
  useEffect(() => {
    isHere.current = true
    return () => {
      isHere.current = false
    }
  }, [])
  /** The same mail tried again leaves once, if only the answer was lost. */
  const tried = useRef({ words: '', id: '' })
  const [paper] = useState(() => write(letter))
  const { name, subject, text, link } = paper
  const changeLanguage = async (next: string) => {
    const isChanged = written.current && writtenIn(written.current.first) !== writtenIn(written.current.last)
    const isMeant =
      !isChanged ||
      (await askToConfirm({
        title: t('invoices.writeAnew', 'Write this email in another language?'),
        text: t('invoices.writeAnewText', 'What you have changed in its text is not kept.'),
        action: languageName(next),
        danger: false,
      }))
    if (!isMeant) return
    const { to, cc, bcc } = written.current?.last ?? { to: [sentTo.to], cc: [], bcc: [] }
    onLanguage(next, { to: to.join(', '), cc: cc.join(', '), bcc: bcc.join(', '), selfCopy })
  }
  const close = async () => {
    const isChanged = written.current && wordsOf(written.current.first) !== wordsOf(written.current.last)
    const isMeant =
      !isChanged ||
      (await askToConfirm({
        title: t('invoices.leaveMail', 'Discard this email?'),
        text: t('invoices.leaveMailText', 'What you have changed is not kept.'),
        action: t('common:discard', 'Discard'),
      }))
    if (isMeant) onClose()
  }
  const paragraphs = text.split('\n\n').filter((part) => part !== paperLinkLine(letter.t))
  return (
    <EmailComposer
      open
      onClose={() => void close()}
      onChange={(mail) => {
        written.current = { first: written.current?.first ?? mail, last: mail }
      }}
      title={t('invoices.sendTitle', 'Send {{number}}', { number: name })}
      from={
        <div className="flex min-h-10 items-center gap-2 border-b ps-4 pe-2 text-sm">
          <span className="w-14 shrink-0 text-muted-foreground">
            {mailbox ? t('writing:composer.from', 'From') : t('letters:in', 'Language')}
          </span>
          <span className="min-w-0 flex-1 truncate-name px-1.5">{mailbox?.email_address}</span>
          <LetterLanguage value={letter.language} onChange={(next) => void changeLanguage(next)} />
        </div>
      }
      contacts={people.contacts}
      onSearch={people.search}
      defaultTo={sentTo.to}
      defaultCc={sentTo.cc}
      defaultBcc={sentTo.bcc}
      signature={signature.html}
      defaultSubject={subject}
      defaultBody={paragraphs.map((part) => `<p>${escapeMarkup(part).replaceAll('\n', '<br>')}</p>`).join('')}
      added={<Added link={link} file={`${name}.pdf`} />}
      onRealSend={async ({ bodyHtml, ...mail }) => {
        if (isSent.current) return
        const words = { ...mail, html: bodyHtml, message: textOf(bodyHtml), selfCopy, language: letter.language }
        const told = JSON.stringify(words)
        if (told !== tried.current.words) tried.current = { words: told, id: crypto.randomUUID() }
        if ((await onSend({ ...words, request_id: tried.current.id }, paper)) === false) return
        isSent.current = true
        if (isHere.current) onClose()
      }}
      note={
        <span className="flex flex-wrap items-center gap-x-4 gap-y-1">
          <Checkbox label={t('invoices.selfCopy', 'Copy to me')} value={selfCopy} onChange={setSelfCopy} />
          {warning}
        </span>
      }
    />
  )
}

/** What the mail brings beside its words. */
function Added({ link, file }: { link: string | undefined; file: string }) {
  const { t } = useTranslation('writing')
  return (
    <div className="mt-3 grid justify-items-start gap-3">
      {link && <span className="rounded-md bg-foreground px-4 py-2 text-sm font-semibold text-background">{link}</span>}
      <ul aria-label={t('files.list', 'Attachments')}>
        <li className="flex h-11 items-center gap-2.5 rounded-md border ps-2 pe-3 text-sm font-medium">
          <span className="flex size-7 items-center justify-center rounded-sm bg-muted text-muted-foreground">
            <FileIcon size={16} aria-hidden />
          </span>
          {file}
        </li>
      </ul>
    </div>
  )
}
