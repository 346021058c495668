import { Code, X } from 'lucide-react'
import { useEffect, useEffectEvent, useState, type KeyboardEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { CaretSuggestions, type SuggestionSource } from '~/shared/writing/suggestions/CaretSuggestions'
import { ReminderOffer } from '~/modules/chat/later/ReminderOffer'
import { useReminderOffer } from '~/modules/chat/later/useReminderOffer'
import { ComposerTools } from './ComposerTools'
import { keepDraftFiles, readDraftFiles } from './drafts'
import { shiftListMarkerLevel, typeText, wrapSelection } from './fieldText'
import { FormatButtons } from './FormatButtons'
import { GifPicker } from './GifPicker'
import { PendingFiles } from './PendingFiles'
import { RecordingBar } from './RecordingBar'
import { SendButtons } from './SendButtons'
import { loadMarkup, useMessageField } from './useMessageField'
import { useMessageFiles } from './useMessageFiles'
import { type Receivers, useSending } from './useSending'
import { useVoiceRecording } from './useVoiceRecording'

type Props = Receivers & {
  /** Under which name a draft is kept; a message that is edited has none. */
  draftKey?: string
  /** What an edited message says so far. */
  content?: string
  label: string
  suggestions: SuggestionSource[]
  hasFocus?: boolean
  onType?: () => void
  onCancel?: () => void
  /** "Up" in an empty field. */
  onEditLast?: () => void
  /** Told when somebody begins or ends to speak. */
  onRecord?: (isRecording: boolean) => void
  /** Does what it is given, a film that lasts a while, and tells of it meanwhile. */
  onFilm?: (film: () => Promise<void>) => Promise<void>
}

/** Writes a message: a light field of its own, with text and names in it. */
export function Composer({
  draftKey = '',
  content,
  label,
  suggestions,
  hasFocus = false,
  onType,
  onSend,
  onSendLater,
  onCancel,
  onEditLast,
  onRecord,
  onFilm,
  onCommand,
}: Props) {
  const [files, setFiles] = useMessageFiles(draftKey)
  const addFiles = (chosen: File[]) => setFiles((before) => [...before, ...chosen])
  const isEdit = content !== undefined
  const { look, remindAt, offer } = useReminderOffer()
  const message = useMessageField({
    draftKey,
    content,
    suggestions,
    hasFocus,
    onType,
    onText: (text) => !isEdit && look(text),
    onFiles: addFiles,
  })
  const { field, isEmpty, follow, clear, pasted } = message
  const [hasFormats, setFormats] = useState(false)
  const isTouch = useMatchMedia('(hover: none) and (pointer: coarse)')
  const voice = useVoiceRecording(
    (file) => onSend('', [file]),
    (file) => keepDraftFiles(draftKey, [...readDraftFiles(draftKey), file]),
  )
  const isRecording = voice.startedAt !== undefined
  const tellRecording = useEffectEvent(() => onRecord?.(isRecording))
  useEffect(() => tellRecording(), [isRecording])

  const { send, hand, gif, setGif } = useSending({
    files,
    setFiles,
    field,
    clear,
    remindAt,
    isEdit,
    onSend,
    onSendLater,
    onCommand,
  })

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

  const canSend = !isEmpty || files.length > 0
  return (
    <div
      data-composer
      className="rounded-lg border border-input bg-card focus-within:border-primary focus-within:ring-2 focus-within:ring-primary/20"
    >
      {hasFormats && <FormatButtons />}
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
          ref={message.setField}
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
          onPaste={(event) => void message.paste(event)}
          className="max-h-60 min-h-10.5 overflow-y-auto px-3 py-2.5 text-base wrap-anywhere whitespace-pre-wrap outline-none pointer-coarse:text-lg"
        />
      </div>
      {pasted.isCode && <CodeQuestion {...pasted} />}
      <ReminderOffer {...offer} />
      <PendingFiles files={files} onRemove={(file) => setFiles(files.filter((one) => one !== file))} />
      {voice.startedAt !== undefined && (
        <RecordingBar startedAt={voice.startedAt} onCancel={voice.cancel} onStop={voice.finish} />
      )}
      <div className={classes('flex items-center gap-0.5 px-2 pb-2', isRecording && 'hidden')}>
        <ComposerTools
          draftKey={draftKey}
          isEdit={isEdit}
          hasFormats={hasFormats}
          onFormats={() => setFormats(!hasFormats)}
          onFiles={addFiles}
          onWrite={message.write}
          onRecordVoice={() => void voice.start()}
          onFilm={onFilm}
        />
        <span className="flex-1" />
        {isEdit ? (
          <EditButtons canSave={canSend} onSave={() => void send()} onCancel={onCancel} />
        ) : (
          <SendButtons canSend={canSend} hasLater={onSendLater !== undefined} onSend={send} />
        )}
      </div>
      {gif && (
        <GifPicker
          query={gif.query}
          onPick={(picked) => {
            setGif(undefined)
            void hand(gif.at, '', [], [picked])
          }}
          onClose={() => setGif(undefined)}
        />
      )}
      <CaretSuggestions field={field} sources={suggestions} onChoose={message.choose} />
    </div>
  )
}

function EditButtons({ canSave, onSave, onCancel }: { canSave: boolean; onSave: () => void; onCancel?: () => void }) {
  const { t } = useTranslation('chat')
  return (
    <span className="flex gap-2">
      <Button size="sm" variant="ghost" onClick={onCancel}>
        {t('cancel', 'Cancel')}
      </Button>
      <Button size="sm" variant="primary" disabled={!canSave} onClick={onSave}>
        {t('save', 'Save')}
      </Button>
    </span>
  )
}

function CodeQuestion({ turnIntoCode, keepText }: { turnIntoCode: () => void; keepText: () => void }) {
  const { t } = useTranslation('chat')
  return (
    <output className="flex items-center gap-2 px-3 pb-2 text-xs text-muted-foreground">
      <Code size={14} aria-hidden />
      <span className="flex-1">{t('isThisCode', 'This looks like code')}</span>
      <Button size="xs" onClick={turnIntoCode}>
        {t('makeCode', 'Make it a code block')}
      </Button>
      <IconButton size="xs" icon={X} label={t('keepText', 'Keep it as text')} onClick={keepText} />
    </output>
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
