import { ArrowRight, ArrowUp, MessageSquareWarning, Route, Search } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { openFeedback } from '~/shared/feedback/openFeedback'
import { showTour } from '~/shared/help/openHelp'
import { MarkdownText } from '~/shared/markup/MarkdownText'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { TextField } from '~/shared/ui/TextField'
import type { EditorHelp, EditorTool } from './editorHelp'
import { type ChatMessage, useHelpChat } from './useHelpChat'

type Props = { help: EditorHelp; tools: () => EditorTool[]; onTools: () => void; close: () => void }

function Answer({ content, tools = [], close }: Pick<ChatMessage, 'content' | 'tools'> & { close: () => void }) {
  const { t } = useTranslation('editor')
  return (
    <>
      <MarkdownText text={content} />
      {tools.length > 0 && (
        <div className="mt-2 flex flex-wrap gap-2">
          {tools.map(({ name, open }) => (
            <Button
              key={name}
              size="sm"
              icon={ArrowRight}
              onClick={() => {
                close()
                open?.()
              }}
            >
              {t('help.open', 'Open “{{name}}”', { name })}
            </Button>
          ))}
        </div>
      )}
    </>
  )
}

/** What the help of an editor holds: questions with their answers, and all else for whoever is stuck. */
export function HelpContent({ help, tools, onTools, close }: Props) {
  const { t } = useTranslation('editor')
  const { messages, isBusy, ask } = useHelpChat(tools, help.articles)
  const [question, setQuestion] = useState('')
  const last = useRef<HTMLLIElement>(null)
  // Newer browsers give back a promise, which is nothing to clean up.
  useEffect(() => {
    last.current?.scrollIntoView({ block: 'nearest' })
  }, [messages.length])
  const send = () => {
    if (isBusy || !question.trim()) return
    setQuestion('')
    void ask(question)
  }
  const entries = [
    { icon: Search, label: t('help.tools', 'Tools and keyboard shortcuts'), onSelect: onTools },
    { icon: Route, label: t('help.tour', 'Look around the editor'), onSelect: () => showTour('editor') },
    ...(help.entries ?? []),
    {
      icon: MessageSquareWarning,
      label: t('help.feedback', 'Feedback & Support'),
      onSelect: () => openFeedback('support', 'product', true),
    },
  ]
  return (
    <div className="grid gap-3">
      {messages.length > 0 && (
        <ol aria-live="polite" className="grid max-h-72 gap-2 overflow-y-auto text-sm">
          {messages.map(({ role, ...message }, at) => (
            <li
              // Messages are only added.
              // oxlint-disable-next-line react/no-array-index-key
              key={at}
              ref={at === messages.length - 1 ? last : undefined}
              className={role === 'user' ? 'ms-8 rounded-lg bg-muted px-3 py-2' : 'me-4 wrap-anywhere'}
            >
              {role === 'user' ? message.content : <Answer {...message} close={close} />}
            </li>
          ))}
          {isBusy && <li className="h-2.5 w-24 animate-skeleton rounded-full bg-muted" />}
        </ol>
      )}
      <form
        className="flex items-end gap-2"
        onSubmit={(event) => {
          event.preventDefault()
          send()
        }}
      >
        <span className="min-w-0 flex-1">
          <TextField
            autoFocus
            label={t('help.question', 'Your question')}
            hideLabel
            placeholder={t('help.placeholder', 'Ask how to do something')}
            value={question}
            onChange={setQuestion}
          />
        </span>
        <IconButton variant="primary" icon={ArrowUp} label={t('help.ask', 'Ask')} disabled={isBusy} onClick={send} />
      </form>
      <div className="grid gap-0.5 border-t pt-2 [&>button]:justify-start">
        {entries.map(({ icon, label, onSelect }) => (
          <Button
            key={label}
            variant="ghost"
            icon={icon}
            onClick={() => {
              close()
              onSelect()
            }}
          >
            {label}
          </Button>
        ))}
      </div>
    </div>
  )
}
