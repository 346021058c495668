import type { Editor } from '@tiptap/core'
import { ChevronUp, Link2, Minus, Send, Trash2, Type, X } from 'lucide-react'
import { Suspense, useEffect, useEffectEvent, useId, useLayoutEffect, useRef, useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { promptPart } from '~/packages/core/boot/promptPart'
import { splitSignature, withSignature } from '~/packages/core/mail/signatureBlock'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { isShortcut } from '~/shared/ui/shortcut'
import { showToast } from '~/shared/ui/showToast'
import { SplitButton } from '~/shared/ui/SplitButton'
import { AddressRow } from './composer/AddressRow'
import { AssistMenu } from './composer/AssistMenu'
import {
  assistedBody,
  joinAddresses,
  readAddresses,
  type AssistChoice,
  type ComposedFiles,
  type ComposedMail,
  type ComposerAssist,
  type MailContact,
} from './composer/composedMail'
import { SignatureBlock } from './composer/SignatureBlock'
import { AttachButtons, FileChips } from './composer/ComposerFiles'
import { keepFocus } from './keepFocus'

const TextEditor = promptPart(() => import('./TextEditor').then((file) => file.TextEditor))
const FormatRow = lazyPart(() => import('./composer/FormatRow').then((file) => file.FormatRow))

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
  /** Below the signature: what is answered. */
  below?: ReactNode
  aiAssist?: ComposerAssist
  /** With each change, for whoever keeps what is not sent yet. */
  onChange?: (mail: ComposedMail) => void
  /** Offers to throw the mail away. */
  onDiscard?: () => void
  /** A row above the others: from where the mail goes out. */
  from?: ReactNode
  /** Beside the send button, or why there is none. */
  note?: ReactNode
}

const rows = ['to', 'cc', 'bcc'] as const
type Row = (typeof rows)[number]

/** The room that the composer takes at the window's end, for what else appears there. A page may set its width. */
function useComposerRoom(isOpen: boolean) {
  useLayoutEffect(() => {
    if (!isOpen) return undefined
    const { style } = document.documentElement
    // Narrow windows have no room beside it.
    style.setProperty(
      '--composer-w',
      'clamp(0px, (100vw - 60rem) * 99, max(440px, var(--composer-width, 560px)) + 1rem)',
    )
    return () => void style.removeProperty('--composer-w')
  }, [isOpen])
}

/** Writes a mail beside whatever else is in view: a dock at the window's end, and a whole page on phones. */
export function EmailComposer(props: Props) {
  useComposerRoom(props.open)
  return props.open ? <Composer {...props} /> : null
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
  below,
  aiAssist,
  onChange,
  onDiscard,
  from,
  note,
}: Props) {
  const { t } = useTranslation('writing')
  const titleId = useId()
  const [start] = useState(() => splitSignature(defaultBody))
  const [addresses, setAddresses] = useState(() => ({
    to: readAddresses(defaultTo).addresses,
    cc: readAddresses(defaultCc).addresses,
    bcc: readAddresses(defaultBcc).addresses,
  }))
  const [typed, setTyped] = useState<Record<Row, string>>({ to: '', cc: '', bcc: '' })
  const [shown, setShown] = useState<Row[]>(() => rows.filter((row) => row === 'to' || addresses[row].length > 0))
  const [subject, setSubject] = useState(defaultSubject)
  const [body, setBody] = useState(start.body)
  /** Undefined while the offered one stands there; empty once it was removed. */
  const [ownSignature, setOwnSignature] = useState(start.signature || undefined)
  const signature = ownSignature ?? offered
  const [editor, setEditor] = useState<Editor>()
  const [isFolded, setFolded] = useState(false)
  const [isFormatting, setFormatting] = useState(false)
  const [isLinking, setLinking] = useState(false)
  const [isChecked, setChecked] = useState(false)
  const [state, setState] = useState<'writing' | 'sending' | 'assisting'>('writing')
  const [failure, setFailure] = useState<string>()
  const [textBefore, setTextBefore] = useState<string>()
  const box = useRef<HTMLElement>(null)
  const isBusy = state !== 'writing'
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
  }, [])

  const mailOf = (all: Record<Row, string[]>): ComposedMail => ({
    ...all,
    subject: subject.trim(),
    bodyHtml: withSignature(body, signature),
  })
  const tell = useEffectEvent(() => onChange?.(mailOf(addresses)))
  useEffect(() => tell(), [addresses, subject, body, signature])

  const problemOf = (row: Row) => {
    if (!isChecked) return undefined
    const { rest } = readAddresses(typed[row])
    if (rest) return t('composer.noAddress', '“{{text}}” is not an email address', { text: rest })
    return row === 'to' && addresses.to.length === 0 ? t('composer.noRecipient', 'Add a recipient') : undefined
  }

  async function send(at?: Date) {
    if (!onRealSend || isBusy) return
    const all = { ...addresses }
    for (const row of rows) all[row] = joinAddresses(all[row], readAddresses(typed[row]).addresses)
    const rest = rows.find((row) => readAddresses(typed[row]).rest)
    setAddresses(all)
    setTyped({ to: readAddresses(typed.to).rest, cc: readAddresses(typed.cc).rest, bcc: readAddresses(typed.bcc).rest })
    setChecked(true)
    if (rest || all.to.length === 0) {
      setFolded(false)
      const problem = `section[aria-labelledby="${titleId}"] [aria-invalid="true"]`
      requestAnimationFrame(() => document.querySelector<HTMLElement>(problem)?.focus())
      return
    }
    if (!subject.trim()) {
      const isMeant = await askToConfirm({
        title: t('composer.noSubject', 'Send without a subject?'),
        text: t('composer.noSubjectText', 'Emails without one are easily overlooked.'),
        action: t('composer.send', 'Send'),
        danger: false,
      })
      if (!isMeant) return
    }
    setState('sending')
    setFailure(undefined)
    try {
      await onRealSend(mailOf(all), at)
    } catch (error) {
      const offline = t('composer.offline', 'You are offline. What you typed is still here')
      setFailure(isNetworkFailure(error) ? offline : error instanceof Error ? error.message : String(error))
    }
    setState('writing')
  }

  async function runComposerAiAssist(choice: AssistChoice) {
    if (!aiAssist || isBusy) return
    setState('assisting')
    try {
      const answer = await aiAssist.run({ ...choice, currentSubject: subject, currentBody: body })
      if (answer) {
        if (answer.subject && choice.mode !== 'edit') setSubject(answer.subject)
        setTextBefore(body)
        setBody(assistedBody(answer.body))
      }
    } catch {
      showToast({ kind: 'error', title: t('composer.ai.failed', 'AI assist failed. Please try again.') })
    }
    setState('writing')
  }

  const sendButton = (size: 'sm' | 'md') => {
    if (!onRealSend) return null
    const button = {
      variant: 'primary',
      size,
      icon: Send,
      loading: state === 'sending',
      disabled: state === 'assisting',
      onClick: () => void send(),
    } as const
    const label = t('composer.send', 'Send')
    if (!later) return <Button {...button}>{label}</Button>
    return (
      <SplitButton
        {...button}
        entries={[{ heading: t('composer.later', 'Send later') }, ...later((at) => void send(at))]}
      >
        {label}
      </SplitButton>
    )
  }
  const addFiles = (transfer: DataTransfer | null) => {
    const dropped = [...(transfer?.files ?? [])]
    if (files && dropped.length > 0) files.onAdd(dropped)
    return files !== undefined && dropped.length > 0
  }
  const title = givenTitle ?? (subject.trim() || t('composer.new', 'New email'))
  const labels = { to: t('composer.to', 'To'), cc: t('composer.cc', 'Cc'), bcc: t('composer.bcc', 'Bcc') }
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- keys are heard on the way to the fields
    <section
      ref={box}
      {...{ role: 'dialog' }}
      aria-labelledby={titleId}
      onKeyDownCapture={(event) => {
        if (!isShortcut(event, '⌘Enter')) return
        event.preventDefault()
        event.stopPropagation()
        void send()
      }}
      onPasteCapture={(event) => {
        // A copied table is text with a picture of it.
        if (event.clipboardData.types.includes('text/html') || !addFiles(event.clipboardData)) return
        event.preventDefault()
        event.stopPropagation()
      }}
      onDragOver={(event) => files && event.dataTransfer.types.includes('Files') && event.preventDefault()}
      onDropCapture={(event) => {
        if (!addFiles(event.dataTransfer)) return
        event.preventDefault()
        event.stopPropagation()
      }}
      className={classes(
        'fixed z-dock flex animate-pop flex-col overflow-hidden bg-card text-foreground',
        'md:end-[calc(1rem+var(--shell-dock-w,0px))] md:start-auto md:top-auto md:bottom-4 md:w-[max(440px,var(--composer-width,560px))] md:rounded-lg md:border md:shadow-lg',
        isFolded
          ? 'inset-x-2 bottom-[calc(.5rem+var(--shell-tabbar-h,0px))] rounded-lg border shadow-lg'
          : 'inset-0 pt-[max(env(safe-area-inset-top),var(--inset-top,0px))] pb-[env(safe-area-inset-bottom)] md:max-h-[60dvh] md:min-h-80 md:p-0',
      )}
    >
      <header className="flex h-12 shrink-0 items-center gap-1 border-b ps-4 pe-2 md:h-10">
        <h2 id={titleId} className="min-w-0 truncate text-sm font-semibold">
          {title}
        </h2>
        <output className="ms-1.5 min-w-0 flex-1 truncate text-xs text-subtle-foreground">{status}</output>
        <span className={isFolded ? 'hidden' : 'contents md:hidden'}>{sendButton('sm')}</span>
        <IconButton
          size="sm"
          icon={isFolded ? ChevronUp : Minus}
          label={isFolded ? t('composer.unfold', 'Open email') : t('composer.fold', 'Fold')}
          aria-expanded={!isFolded}
          onClick={() => setFolded(!isFolded)}
        />
        <IconButton size="sm" icon={X} label={t('common:close', 'Close')} onClick={onClose} />
      </header>
      <div className={isFolded ? 'hidden' : 'contents'}>
        <div className="shrink-0">
          {from}
          {rows
            .filter((row) => shown.includes(row))
            .map((row) => (
              <AddressRow
                key={row}
                label={labels[row]}
                addresses={addresses[row]}
                onChange={(next) => setAddresses((now) => ({ ...now, [row]: next }))}
                text={typed[row]}
                onText={(text) => setTyped((now) => ({ ...now, [row]: text }))}
                contacts={contacts}
                onSearch={onSearch}
                problem={problemOf(row)}
                autoFocus={row !== 'to' || (addresses.to.length === 0 && !isFolded)}
              >
                {row === 'to' &&
                  rows
                    .filter((other) => !shown.includes(other))
                    .map((other) => (
                      <Button key={other} size="xs" variant="ghost" onClick={() => setShown([...shown, other])}>
                        {labels[other]}
                      </Button>
                    ))}
              </AddressRow>
            ))}
          <label className="flex min-h-10 items-center gap-2 border-b px-4 text-sm">
            <span className="w-14 shrink-0 text-muted-foreground">{t('composer.subject', 'Subject')}</span>
            <input
              // oxlint-disable-next-line jsx-a11y/no-autofocus -- the next thing to write
              autoFocus={start.body === '' && addresses.to.length > 0 && !defaultSubject}
              value={subject}
              onChange={(event) => setSubject(event.target.value)}
              className="h-8 min-w-0 flex-1 bg-transparent px-1.5 outline-none pointer-coarse:text-lg"
            />
          </label>
        </div>
        {/* oxlint-disable-next-line jsx-a11y/no-static-element-interactions, jsx-a11y/click-events-have-key-events -- a click below the text means the text */}
        <div
          className="min-h-0 flex-1 overflow-y-auto px-4 py-3 text-base pointer-coarse:text-lg"
          onClick={(event) => event.target === event.currentTarget && editor?.commands.focus('end')}
        >
          <div className={classes('min-h-16', state === 'assisting' && 'animate-skeleton')}>
            <TextEditor
              label={t('composer.text', 'Text')}
              value={body}
              onChange={(html) => {
                setBody(html)
                setTextBefore(undefined)
              }}
              placeholder={t('composer.placeholder', 'Write your email')}
              isReadOnly={isBusy}
              onEditor={(opened) => {
                setEditor(opened)
                // An answer knows its recipient and its subject.
                if (opened && defaultTo && defaultSubject && !isFolded) opened.commands.focus('start')
              }}
            />
          </div>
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
        {editor && (
          <Suspense fallback={null}>
            <FormatRow editor={editor} isLinking={isLinking} onLinking={setLinking} isOpen={isFormatting} />
          </Suspense>
        )}
        <footer className="flex shrink-0 items-center gap-1 border-t px-3 py-2">
          <IconButton
            size="sm"
            icon={Type}
            label={t('composer.format', 'Format')}
            aria-pressed={isFormatting}
            disabled={!editor}
            onClick={() => setFormatting(!isFormatting)}
            {...keepFocus}
          />
          <IconButton
            size="sm"
            icon={Link2}
            label={t('link', 'Link')}
            aria-pressed={isLinking}
            disabled={!editor}
            onClick={() => setLinking(!isLinking)}
            {...keepFocus}
          />
          {files && <AttachButtons onAdd={files.onAdd} />}
          {aiAssist && (
            <>
              <span className="mx-1 h-4 border-s" />
              <AssistMenu
                modes={aiAssist.modes}
                isBusy={state === 'assisting'}
                onChoose={(choice) => void runComposerAiAssist(choice)}
                onUndo={textBefore === undefined ? undefined : () => setBody(textBefore)}
              />
            </>
          )}
          <span className="min-w-0 flex-1 text-end text-xs text-muted-foreground">{note}</span>
          {onDiscard && (
            <IconButton size="sm" icon={Trash2} label={t('composer.discard', 'Discard email')} onClick={onDiscard} />
          )}
          <span className="contents max-md:hidden">{sendButton('md')}</span>
        </footer>
      </div>
    </section>
  )
}
