import type { Editor } from '@tiptap/core'
import { ChevronUp, Minus, X } from 'lucide-react'
import {
  useEffect,
  useEffectEvent,
  useId,
  useLayoutEffect,
  useRef,
  useState,
  type ReactNode,
  type RefObject,
} from 'react'
import { useBackCloses } from '~/packages/core/boot/useBackCloses'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { promptPart } from '~/packages/core/boot/promptPart'
import { splitSignature, withSignature } from '~/packages/core/mail/signatureBlock'
import { IconButton } from '~/shared/ui/IconButton'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { AddressRows } from './composer/AddressRows'
import type {
  ComposedFiles,
  ComposedMail,
  ComposerAssist,
  ComposerTemplates,
  MailContact,
} from './composer/composedMail'
import { FileChips } from './composer/ComposerFiles'
import { ComposerFrame } from './composer/ComposerFrame'
import { ComposerTools } from './composer/ComposerTools'
import { Proposal } from './composer/Proposal'
import { SendButton } from './composer/SendButton'
import { SignatureBlock } from './composer/SignatureBlock'
import { TemplateMenu } from './composer/TemplateMenu'
import { useAddressRows } from './composer/useAddressRows'
import { useAssistance } from './composer/useAssistance'
import { useSending } from './composer/useSending'
import { useTemplate } from './composer/useTemplate'

const TextEditor = promptPart(() => import('./TextEditor').then((file) => file.TextEditor))

type Props = {
  open: boolean
  onClose: () => void
  /** Whom to offer while an address is typed. */
  contacts: MailContact[]
  /** For those who are searched elsewhere. */
  onSearch?: (text: string) => void
  /** Addresses, with commas between them; the same for `defaultCc` and `defaultBcc`. */
  defaultTo?: string
  defaultCc?: string
  defaultBcc?: string
  defaultSubject?: string
  /** Markup. A signature in its block stays as it is. */
  defaultBody?: string
  /** Stands below a text that has brought none. */
  signature?: string
  /** Sends the mail, now or at a later time; what it throws is said, and the mail stays open. Without it there is nothing to send with. */
  onRealSend?: (mail: ComposedMail, at?: Date) => Promise<unknown>
  /** Offers other times to send at, in a menu beside the button. */
  later?: (sendAt: (at: Date) => void) => MenuEntry[]
  /** Takes files, where the mail can have any. */
  files?: ComposedFiles
  /** What it is, in place of the subject: "Reply". */
  title?: string
  /** Beside the title: what is kept of the mail. */
  status?: ReactNode
  /** Between text and signature: what the mail brings by itself. */
  added?: ReactNode
  /** Below the signature: what is answered. */
  below?: ReactNode
  aiAssist?: ComposerAssist
  /** What the mail can begin with. */
  templates?: ComposerTemplates
  /** With each change, for whoever keeps what is not sent yet. */
  onChange?: (mail: ComposedMail) => void
  /** Offers to throw the mail away. */
  onDiscard?: () => void
  /** A row above the others: from where the mail goes out. */
  from?: ReactNode
  /** Beside the send button, or why there is none. What leads to a page that the mail would cover folds it. */
  note?: ReactNode | ((fold: () => void) => ReactNode)
}

/** The room that the composer takes at the window's end, for what else appears there. A page may set its width. */
function useComposerRoom(isOpen: boolean) {
  useLayoutEffect(() => {
    if (!isOpen) return undefined
    const { style } = document.documentElement
    // Narrow windows have no room beside it.
    style.setProperty(
      '--composer-w',
      'clamp(0px, (100vw - 60rem) * 99, max(440px, var(--composer-width, 560px)) + var(--composer-end, 0px) + 1rem)',
    )
    return () => void style.removeProperty('--composer-w')
  }, [isOpen])
}

/** A mail stands as its reader will see it, whatever language the page has. */
const sheet = {
  dir: 'auto',
  className: 'min-h-0 flex-1 overflow-y-auto px-4 py-3 text-base pointer-coarse:text-lg',
}

/** Writes a mail beside whatever else is in view: a dock at the window's end, and a whole page on phones. */
export function EmailComposer(props: Props) {
  useComposerRoom(props.open)
  return props.open ? <Composer {...props} /> : null
}

/** The height of the composer, for what has to stay readable behind it. */
function useComposerHeight(box: RefObject<HTMLElement | null>) {
  useLayoutEffect(() => {
    const element = box.current
    if (!element) return undefined
    const { style } = document.documentElement
    const sizes = new ResizeObserver(() => style.setProperty('--composer-height', `${element.offsetHeight + 32}px`))
    sizes.observe(element)
    return () => {
      sizes.disconnect()
      style.removeProperty('--composer-height')
    }
  }, [box])
}

function Composer({
  onClose,
  contacts,
  onSearch,
  defaultTo = '',
  defaultCc = '',
  defaultBcc = '',
  defaultSubject = '',
  defaultBody = '',
  signature: offered = '',
  onRealSend,
  later,
  files,
  title: givenTitle,
  status,
  added,
  below,
  aiAssist,
  templates,
  onChange,
  onDiscard,
  from,
  note,
}: Props) {
  const { t } = useTranslation('writing')
  const titleId = useId()
  const [start] = useState(() => splitSignature(defaultBody))
  const people = useAddressRows({ to: defaultTo, cc: defaultCc, bcc: defaultBcc })
  const { addresses } = people
  const [subject, setSubject] = useState(defaultSubject)
  const [body, setBody] = useState(start.body)
  /** Undefined while the offered one stands there; empty once it was removed. */
  const [ownSignature, setOwnSignature] = useState(start.signature || undefined)
  const signature = ownSignature ?? offered
  const [editor, setEditor] = useState<Editor>()
  const [isFolded, setFolded] = useState(false)
  const box = useRef<HTMLElement>(null)
  useComposerHeight(box)
  useBackCloses(onClose, !isFolded)

  const mailOf = (all: typeof addresses): ComposedMail => ({
    ...all,
    subject: subject.trim(),
    bodyHtml: withSignature(body, signature),
  })
  const tell = useEffectEvent(() => onChange?.(mailOf(addresses)))
  useEffect(() => tell(), [addresses, subject, body, signature])
  const assistance = useAssistance({
    assist: aiAssist,
    editor,
    mail: { subject, body },
    onChange: (mail) => {
      setSubject(mail.subject)
      setBody(mail.body)
    },
  })
  const template = useTemplate({ contacts, to: addresses.to, subject, body, setSubject, setBody })
  const { isSending, failure, send } = useSending({
    onRealSend,
    hasSubject: subject.trim() !== '',
    openFields: template.openFields,
    check: () => {
      const all = people.check()
      if (all) return template.fill(mailOf(all))
      setFolded(false)
      const problem = `section[aria-labelledby="${titleId}"] [aria-invalid="true"]`
      requestAnimationFrame(() => document.querySelector<HTMLElement>(problem)?.focus())
      return undefined
    },
  })
  const sendButton = (size: 'sm' | 'md') =>
    onRealSend && <SendButton size={size} isSending={isSending} later={later} onSend={send} />
  return (
    <ComposerFrame box={box} titleId={titleId} isFolded={isFolded} files={files} onSend={() => void send()}>
      <header className="flex h-12 shrink-0 items-center gap-1 border-b ps-4 pe-2 md:h-10">
        <h2 id={titleId} className="min-w-0 truncate text-sm font-semibold">
          {givenTitle ?? (subject.trim() || t('composer.new', 'New email'))}
        </h2>
        <output className="ms-1.5 min-w-0 flex-1 truncate text-xs text-subtle-foreground">{status}</output>
        <span className={isFolded ? 'hidden' : 'contents md:hidden'}>{sendButton('sm')}</span>
        <IconButton
          size="sm"
          icon={isFolded ? ChevronUp : Minus}
          label={isFolded ? t('composer.unfold', 'Open email') : t('composer.fold', 'Minimize')}
          aria-expanded={!isFolded}
          onClick={() => setFolded(!isFolded)}
        />
        <IconButton size="sm" icon={X} label={t('common:close', 'Close')} onClick={onClose} />
      </header>
      <div className={isFolded ? 'hidden' : 'contents'}>
        <div className="shrink-0">
          {from}
          <AddressRows people={people} contacts={contacts} onSearch={onSearch} isFolded={isFolded} />
          <label className="flex min-h-10 items-center gap-2 border-b px-4 text-sm">
            <span className="w-14 shrink-0 text-muted-foreground">{t('composer.subject', 'Subject')}</span>
            <input
              // oxlint-disable-next-line jsx-a11y/no-autofocus -- the next thing to write
              autoFocus={start.body === '' && addresses.to.length > 0 && !defaultSubject}
              value={subject}
              onChange={(event) => setSubject(event.target.value)}
              className="h-8 min-w-0 flex-1 bg-transparent px-1.5 outline-none pointer-coarse:text-lg rtl:text-right rtl:[unicode-bidi:plaintext]"
            />
          </label>
        </div>
        {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions, jsx-a11y/click-events-have-key-events -- a click below the text means the text */}
        <div {...sheet} onClick={(event) => event.target === event.currentTarget && editor?.commands.focus('end')}>
          <div className="min-h-16">
            <TextEditor
              label={t('composer.text', 'Text')}
              value={body}
              onChange={(html) => {
                setBody(html)
                assistance.writeOn()
              }}
              placeholder={t('composer.placeholder', 'Write your email')}
              isReadOnly={isSending}
              onEditor={(opened) => {
                setEditor(opened)
                // An answer knows its recipient and its subject.
                if (opened && defaultTo && defaultSubject && !isFolded) opened.commands.focus('start')
              }}
            />
          </div>
          <Proposal assistance={assistance} />
          {added}
          {signature && <SignatureBlock html={signature} onRemove={() => setOwnSignature('')} />}
          {below}
          {files && <FileChips files={files} />}
        </div>
        {failure !== undefined && (
          <p role="alert" className="shrink-0 border-t px-4 py-2 text-sm text-red-text">
            {failure
              ? t('composer.notSent', 'Not sent: {{reason}}', { reason: failure })
              : t('composer.notSentYet', 'Not sent. Try again in a moment')}
          </p>
        )}
        <ComposerTools
          {...{ editor, files, aiAssist, assistance, onDiscard }}
          note={typeof note === 'function' ? note(() => setFolded(true)) : note}
          templates={templates && <TemplateMenu templates={templates} onRead={template.begin} />}
        >
          {sendButton('md')}
        </ComposerTools>
      </div>
    </ComposerFrame>
  )
}
