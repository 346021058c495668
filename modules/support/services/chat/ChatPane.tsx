import { SendHorizontal } from 'lucide-react'
import { useEffect, useRef, useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { TextField } from '~/shared/ui/TextField'

export type ChatLine = {
  id: string
  role: 'user' | 'assistant' | 'system'
  content: string
  /** Below the words, such as where they come from. */
  note?: ReactNode
}

/** The end of a conversation, as it is sent along. What greets somebody was never said. */
export const historyOf = (lines: ChatLine[]) =>
  lines
    .filter(({ id }) => id !== 'welcome')
    .slice(-30)
    .map(({ role, content }) => ({ role, content }))

export const newLine = (role: ChatLine['role'], content: string): ChatLine => ({
  id: crypto.randomUUID(),
  role,
  content,
})

type Props = { label: string; lines: ChatLine[]; isBusy: boolean; onSend: (text: string) => void }

const looks: Record<ChatLine['role'], string> = {
  user: 'self-end bg-primary text-primary-foreground',
  assistant: 'self-start bg-muted',
  system: 'self-center text-center text-xs text-muted-foreground',
}

/** What was said, and the field in which one goes on. */
export function ChatPane({ label, lines, isBusy, onSend }: Props) {
  const { t } = useTranslation('bots')
  const [text, setText] = useState('')
  const list = useRef<HTMLOListElement>(null)
  const field = useRef<HTMLInputElement>(null)
  const hasSent = useRef(false)
  useEffect(() => {
    list.current?.scrollTo({ top: list.current.scrollHeight })
    if (!isBusy && hasSent.current) field.current?.focus()
  }, [lines.length, isBusy])
  const send = () => {
    const said = text.trim()
    if (!said || isBusy) return
    hasSent.current = true
    setText('')
    onSend(said)
  }
  return (
    <section aria-label={label} className="flex min-h-0 flex-1 flex-col">
      <ol
        ref={list}
        aria-live="polite"
        // Keys reach what was said before.
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex
        tabIndex={0}
        className="flex min-h-48 flex-1 flex-col gap-2 overflow-y-auto p-4"
      >
        {lines.map(({ id, role, content, note }) => (
          <li
            key={id}
            className={classes(
              'max-w-[85%] rounded-lg px-3 py-2 text-sm wrap-anywhere whitespace-pre-line',
              looks[role],
            )}
          >
            {content}
            {note}
          </li>
        ))}
        {isBusy && (
          <li className="animate-skeleton self-start px-3 text-sm text-muted-foreground">{t('writing', 'Writing…')}</li>
        )}
      </ol>
      <form
        className="flex items-center gap-2 border-t p-3"
        onSubmit={(event) => {
          event.preventDefault()
          send()
        }}
      >
        <div className="min-w-0 flex-1">
          <TextField
            ref={field}
            hideLabel
            label={t('message', 'Message')}
            placeholder={t('ask', 'Ask something')}
            autoComplete="off"
            maxLength={2000}
            value={text}
            onChange={setText}
          />
        </div>
        <IconButton type="submit" icon={SendHorizontal} label={t('send', 'Send')} disabled={isBusy || !text.trim()} />
      </form>
    </section>
  )
}
