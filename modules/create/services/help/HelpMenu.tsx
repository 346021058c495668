import { ArrowUp, CircleHelp, type LucideIcon, MessageSquareWarning, Search } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { openFeedback } from '~/shared/feedback/openFeedback'
import { MarkdownText } from '~/shared/markup/MarkdownText'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { Popover } from '~/shared/ui/Popover'
import { TextField } from '~/shared/ui/TextField'
import { type EditorTool, useHelpChat } from './useHelpChat'

type Entry = { icon: LucideIcon; label: string; onSelect: () => void }
type Props = {
  tools: EditorTool[]
  articles: HelpArticle[]
  onTools: () => void
  /** What else this editor offers to whoever is stuck. */
  entries?: Entry[]
}

function HelpContent({ tools, articles, onTools, entries = [], close }: Props & { close: () => void }) {
  const { t } = useTranslation('editor')
  const { messages, isBusy, ask } = useHelpChat(tools, articles)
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
  const all = [
    { icon: Search, label: t('help.tools', 'Tools and keyboard shortcuts'), onSelect: onTools },
    ...entries,
    {
      icon: MessageSquareWarning,
      label: t('help.feedback', 'Feedback & Support'),
      onSelect: () => openFeedback('support'),
    },
  ]
  return (
    <div className="grid w-80 max-w-full gap-3">
      {messages.length > 0 && (
        <ol aria-live="polite" className="grid max-h-72 gap-2 overflow-y-auto text-sm">
          {messages.map(({ role, content }, at) => (
            <li
              // Messages are only added.
              // oxlint-disable-next-line react/no-array-index-key
              key={at}
              ref={at === messages.length - 1 ? last : undefined}
              className={role === 'user' ? 'ms-8 rounded-lg bg-muted px-3 py-2' : 'me-4 wrap-anywhere'}
            >
              {role === 'user' ? content : <MarkdownText text={content} />}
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
        {all.map(({ icon, label, onSelect }) => (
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

/** Answers questions on an editor from its top bar. */
export function HelpMenu(props: Props) {
  const { t } = useTranslation('editor')
  return (
    <Popover
      align="end"
      label={t('help.title', 'Help')}
      trigger={<IconButton icon={CircleHelp} label={t('help.title', 'Help')} />}
    >
      {(close) => <HelpContent {...props} close={close} />}
    </Popover>
  )
}
