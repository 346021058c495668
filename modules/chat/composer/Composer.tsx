import { AtSign, Bold, Code, Italic, List, Mic, Send, Smile, TextQuote, Type, Video, X } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState, type ClipboardEvent, type KeyboardEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { buildSettings } from '~/packages/core/buildSettings'
import { canRecordFilm, recordFilm } from '~/shared/recording/recordFilm'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import type { Option } from '~/shared/ui/options'
import { Popover } from '~/shared/ui/Popover'
import { showToast } from '~/shared/ui/showToast'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { keepFocus } from '~/shared/writing/keepFocus'
import { CaretSuggestions, type SuggestionSource } from '~/shared/writing/suggestions/CaretSuggestions'
import { compressionLimit, isCompressible } from '~/modules/chat/files/shrinkFiles'
import type { Attachment } from '~/modules/chat/messages/chatMessage'
import { AddFiles } from './AddFiles'
import {
  addDraftFile,
  findDraftFiles,
  hearDraftFiles,
  keepDraft,
  keepDraftFiles,
  readDraft,
  readDraftFiles,
} from './drafts'
import { EmojiPicker } from './EmojiPicker'
import { loadEmojis } from './emojis'
import {
  asCode,
  caretToEnd,
  fillField,
  readField,
  replaceTyped,
  shiftListMarkerLevel,
  typeText,
  wrapSelection,
} from './fieldText'
import { GifPicker } from './GifPicker'
import { looksLikeCode } from './looksLikeCode'
import { PendingFiles } from './PendingFiles'
import { RecordingBar } from './RecordingBar'
import { commands } from './useChatSuggestions'
import { canRecordVoice, useVoiceRecording } from './useVoiceRecording'

type Props = {
  /** Under which name a draft is kept; a message that is edited has none. */
  draftKey?: string
  /** What an edited message says so far. */
  content?: string
  label: string
  suggestions: SuggestionSource[]
  /** Files that were dropped on the conversation. */
  dropped?: File[]
  hasFocus?: boolean
  onType?: () => void
  onSend: (content: string, files: File[], attachments?: Attachment[]) => void
  onCancel?: () => void
  /** "Up" in an empty field. */
  onEditLast?: () => void
  /** Told when somebody begins or ends to speak. */
  onRecord?: (isRecording: boolean) => void
  /** What a command asks for that is more than a message, with the words after it. */
  onCommand?: (command: ChatCommand, words: string) => void
}

export type ChatCommand = 'meet' | 'ticket'

const noFiles: File[] = []
const loadMarkup = () => import('./pastedMarkup')

/** Writes a message: a light field of its own, with text and names in it. */
export function Composer({
  draftKey = '',
  content,
  label,
  suggestions,
  dropped = noFiles,
  hasFocus = false,
  onType,
  onSend,
  onCancel,
  onEditLast,
  onRecord,
  onCommand,
}: Props) {
  const { t, i18n } = useTranslation('chat')
  const [field, setField] = useState<HTMLDivElement | null>(null)
  const chooser = useRef<HTMLInputElement>(null)
  const [files, setFiles] = useState(() => readDraftFiles(draftKey))
  const [seenDrop, setSeenDrop] = useState(noFiles)
  const [isEmpty, setEmpty] = useState(!(content ?? readDraft(draftKey)))
  const [hasFormats, setFormats] = useState(false)
  const [gifQuery, setGifQuery] = useState<string>()
  const isTouch = useMatchMedia('(hover: none) and (pointer: coarse)')
  const isEdit = content !== undefined
  /** Pasted lines that look like code, until somebody has said whether they are. */
  const [pastedCode, setPastedCode] = useState('')
  const voice = useVoiceRecording(
    (file) => onSend('', [file]),
    (file) => keepDraftFiles(draftKey, [...readDraftFiles(draftKey), file]),
  )
  const isRecording = voice.startedAt !== undefined
  const tellRecording = useEffectEvent(() => onRecord?.(isRecording))
  useEffect(() => tellRecording(), [isRecording])

  if (dropped !== seenDrop) {
    setSeenDrop(dropped)
    setFiles([...files, ...dropped])
  }
  const [hasLooked, setLooked] = useState(!draftKey)
  useEffect(() => {
    if (hasLooked) return
    void findDraftFiles(draftKey).then((found) => {
      setFiles((chosen) => [...found.filter((file) => !chosen.includes(file)), ...chosen])
      setLooked(true)
    })
  }, [draftKey, hasLooked])
  useEffect(() => {
    if (draftKey && hasLooked) keepDraftFiles(draftKey, files)
  }, [draftKey, files, hasLooked])
  useEffect(() => {
    if (!field) return
    const { options } = suggestions.find(({ sign }) => sign === '#') ?? {}
    const channelName = (id: string) => Array.isArray(options) && options.find(({ value }) => value === id)?.label
    fillField(field, content ?? readDraft(draftKey), (id) => channelName(id) || undefined)
    // A menu that somebody opened while the page came stays open.
    if (hasFocus && !document.activeElement?.closest('[role=menu]')) caretToEnd(field)
    // What stands in the field belongs to the person from here on.
    // oxlint-disable-next-line react-hooks/exhaustive-deps
  }, [field, draftKey])

  const follow = () => {
    if (!field) return
    const text = readField(field)
    setEmpty(!text.trim())
    if (draftKey) keepDraft(draftKey, text)
    if (text.trim()) onType?.()
    if (pastedCode && !text.includes(pastedCode)) setPastedCode('')
    if (text.includes(':')) loadEmojis(i18n.language)
  }
  const addFiles = (chosen: File[]) => setFiles((before) => [...before, ...chosen])
  useEffect(() => hearDraftFiles(draftKey, (file) => setFiles((before) => [...before, file])), [draftKey])
  const film = () =>
    void recordFilm({
      action: t('attachFilm', 'Add to the message'),
      hasFace: true,
      // They may have gone to another conversation meanwhile.
      take: (file) => addDraftFile(draftKey, file),
    })

  const send = async () => {
    if (!field) return
    const text = readField(field).trim()
    if (!text && files.length === 0) return
    const [isGif, wanted = ''] = /^\/giphy\b\s*(.*)$/is.exec(text) ?? []
    if (isGif !== undefined && buildSettings.gifKey && !isEdit) {
      fillField(field, '')
      follow()
      return setGifQuery(wanted)
    }
    const [isCommand, command, words = ''] = /^\/(meet|ticket)(?:\s+(.*))?$/is.exec(text) ?? []
    if (isCommand !== undefined && onCommand) {
      fillField(field, '')
      follow()
      return onCommand(command?.toLowerCase() as ChatCommand, words)
    }
    const large = files.filter(({ size }) => size > compressionLimit)
    const refused = large.filter((file) => !isCompressible(file))
    const names = (some: File[]) => some.map(({ name }) => name).join(', ')
    if (large.length > 0) {
      const smaller = large.filter(isCompressible)
      const isAgreed = await askToConfirm({
        title:
          smaller.length > 0
            ? t('shrinkTitle', 'Make large files smaller?')
            : t('tooLargeTitle', 'Send without the large files?'),
        text: [
          smaller.length > 0 && t('shrinkText', '{{names}} will be sent in a smaller size.', { names: names(smaller) }),
          refused.length > 0 &&
            t('tooLargeText', '{{names}} cannot be sent: files may have up to 50 MB.', { names: names(refused) }),
        ]
          .filter(Boolean)
          .join(' '),
        action: t('send', 'Send'),
        danger: false,
      })
      if (!isAgreed) return
    }
    const sent = files.filter((file) => !refused.includes(file))
    // The text stays where nothing of what it was about goes out.
    if (refused.length > 0 && sent.length === 0) {
      setFiles([])
      return showToast({ kind: 'error', title: t('filesRefused', '{{names}} was not sent', { names: names(refused) }) })
    }
    onSend(text, sent)
    fillField(field, '')
    setFiles([])
    follow()
    field.focus()
  }

  const press = (event: KeyboardEvent) => {
    if (event.nativeEvent.isComposing) return
    const isCommand = event.metaKey || event.ctrlKey
    const marks = { b: '**', i: '_', e: '`' }[event.key]
    if (event.key === 'Enter' && !event.shiftKey && (!isTouch || isCommand)) void send()
    else if (event.key === 'Enter') typeText(nextLine())
    else if (event.key === 'Tab' && field && shiftListMarkerLevel(field, event.shiftKey ? -1 : 1)) follow()
    else if (event.key === 'Escape' && onCancel) onCancel()
    else if (event.key === 'ArrowUp' && isEmpty && onEditLast) onEditLast()
    else if (isCommand && marks) wrapSelection(marks)
    else return
    event.preventDefault()
    event.stopPropagation()
  }
  const paste = async (event: ClipboardEvent) => {
    event.preventDefault()
    const { files: pasted, types } = event.clipboardData
    const text = event.clipboardData.getData('text/plain')
    // Cells and text are copied along with a picture of them.
    if (pasted.length > 0 && !text) return addFiles([...pasted])
    const plain = text.replaceAll('\r\n', '\n')
    const isCode = looksLikeCode(text) && !text.includes('```')
    const html = !isCode && types.includes('text/html') && event.clipboardData.getData('text/html')
    const marked = html ? (await loadMarkup()).markedText(html) : ''
    typeText(marked || plain)
    if (isCode) setPastedCode(plain.trim())
  }
  const choose = ({ value, label: name }: Option, sign: string, length: number) => {
    const [before, after] = commands[value] ?? []
    if (sign === '/' && before !== undefined) {
      replaceTyped(length, '')
      wrapSelection(before, after)
    } else if (sign === ':' || value === name) replaceTyped(length, sign === ':' ? value : `${sign}${name} `)
    else replaceTyped(length, { sign, name, id: value })
  }
  const turnIntoCode = () => {
    if (!field) return
    fillField(
      field,
      readField(field).replace(pastedCode, () => asCode(pastedCode)),
    )
    caretToEnd(field)
    setPastedCode('')
    follow()
  }
  const write = (text: string) => {
    if (!field) return
    if (!field.contains(getSelection()?.anchorNode ?? null)) caretToEnd(field)
    field.focus()
    typeText(text)
  }

  const formats = [
    { icon: Bold, label: t('bold', 'Bold'), run: () => wrapSelection('**') },
    { icon: Italic, label: t('italic', 'Italic'), run: () => wrapSelection('_') },
    { icon: Code, label: t('code', 'Code'), run: () => wrapSelection('`') },
    { icon: TextQuote, label: t('commandQuote', 'Quote'), run: () => wrapSelection('> ', '') },
    { icon: List, label: t('commandList', 'List'), run: () => wrapSelection('- ', '') },
  ]
  const canSend = !isEmpty || files.length > 0
  return (
    <div
      data-composer
      className="rounded-lg border border-input bg-card focus-within:border-primary focus-within:ring-2 focus-within:ring-primary/20"
    >
      {hasFormats && (
        <div className="flex gap-1 px-2 pt-2">
          {formats.map(({ icon, label: name, run }) => (
            <IconButton key={name} {...keepFocus} icon={icon} size="sm" label={name} onClick={run} />
          ))}
        </div>
      )}
      <div className="relative">
        {isEmpty && (
          <span
            aria-hidden
            className="pointer-events-none absolute inset-x-3 top-2.5 truncate text-base text-subtle-foreground"
          >
            {label}
          </span>
        )}
        <div
          ref={setField}
          // Names stand within the text, which no field of the browser can hold.
          // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role
          role="textbox"
          aria-multiline
          aria-label={label}
          tabIndex={0}
          contentEditable
          suppressContentEditableWarning
          // Formatted text may be pasted any moment.
          onFocus={() => void loadMarkup()}
          onInput={follow}
          onKeyDown={press}
          onPaste={(event) => void paste(event)}
          className="max-h-60 min-h-10.5 overflow-y-auto px-3 py-2.5 text-base wrap-anywhere whitespace-pre-wrap outline-none pointer-coarse:text-lg"
        />
      </div>
      {pastedCode && (
        <output className="flex items-center gap-2 px-3 pb-2 text-xs text-muted-foreground">
          <Code size={14} aria-hidden />
          <span className="flex-1">{t('isThisCode', 'This looks like code')}</span>
          <Button size="xs" onClick={turnIntoCode}>
            {t('makeCode', 'Make it a code block')}
          </Button>
          <IconButton size="xs" icon={X} label={t('keepText', 'Keep it as text')} onClick={() => setPastedCode('')} />
        </output>
      )}
      <PendingFiles files={files} onRemove={(file) => setFiles(files.filter((one) => one !== file))} />
      {voice.startedAt !== undefined && (
        <RecordingBar startedAt={voice.startedAt} onCancel={voice.cancel} onStop={voice.finish} />
      )}
      <div className={classes('flex items-center gap-0.5 px-2 pb-2', isRecording && 'hidden')}>
        {!isEdit && (
          <>
            <AddFiles onDevice={() => chooser.current?.click()} onFiles={addFiles} />
            <input
              ref={chooser}
              type="file"
              multiple
              hidden
              onChange={({ currentTarget }) => {
                addFiles([...(currentTarget.files ?? [])])
                currentTarget.value = ''
              }}
            />
          </>
        )}
        <Popover
          label={t('emoji', 'Emoji')}
          side="top"
          trigger={<IconButton icon={Smile} size="sm" label={t('emoji', 'Emoji')} />}
        >
          {(close) => (
            <EmojiPicker
              onChoose={(sign) => {
                close()
                write(sign)
              }}
            />
          )}
        </Popover>
        <IconButton
          {...keepFocus}
          icon={AtSign}
          size="sm"
          label={t('mention', 'Mention someone')}
          onClick={() => write('@')}
        />
        <IconButton
          {...keepFocus}
          icon={Type}
          size="sm"
          label={t('format', 'Format text')}
          aria-pressed={hasFormats}
          onClick={() => setFormats(!hasFormats)}
        />
        {!isEdit && canRecordVoice() && (
          <IconButton
            icon={Mic}
            size="sm"
            label={t('recordVoice', 'Record a voice message')}
            onClick={() => void voice.start()}
          />
        )}
        {draftKey && canRecordFilm() && (
          <IconButton icon={Video} size="sm" label={t('recordFilm', 'Record your screen')} onClick={film} />
        )}
        <span className="flex-1" />
        {isEdit ? (
          <span className="flex gap-2">
            <Button size="sm" variant="ghost" onClick={onCancel}>
              {t('cancel', 'Cancel')}
            </Button>
            <Button size="sm" variant="primary" disabled={!canSend} onClick={() => void send()}>
              {t('save', 'Save')}
            </Button>
          </span>
        ) : (
          <span className={classes('rtl:-scale-x-100', !canSend && 'text-muted-foreground')}>
            <IconButton
              {...keepFocus}
              icon={Send}
              size="sm"
              variant={canSend ? 'primary' : 'ghost'}
              label={t('send', 'Send')}
              disabled={!canSend}
              onClick={() => void send()}
            />
          </span>
        )}
      </div>
      {gifQuery !== undefined && (
        <GifPicker
          query={gifQuery}
          onPick={(gif) => {
            setGifQuery(undefined)
            onSend('', [], [gif])
          }}
          onClose={() => setGifQuery(undefined)}
        />
      )}
      <CaretSuggestions field={field} sources={suggestions} onChoose={choose} />
    </div>
  )
}

/** A list goes on in the next line. */
function nextLine(): string {
  const node = getSelection()?.anchorNode
  const line = (node?.textContent ?? '').slice(0, getSelection()?.anchorOffset).split('\n').at(-1) ?? ''
  const [, indent = '', bullet, number] = /^(\s*)(?:([-*•])|(\d+)\.)\s+\S/.exec(line) ?? []
  if (bullet) return `\n${indent}${bullet} `
  return number ? `\n${indent}${Number(number) + 1}. ` : '\n'
}
