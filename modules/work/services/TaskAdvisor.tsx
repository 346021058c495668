import { Send, Sparkles } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { dueDay } from '~/shared/flow/tasks/tasks'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { TextField } from '~/shared/ui/TextField'
import { renderAdvisorText } from './renderAdvisorText'
import type { TaskDetails } from './taskDetailsData'
import { useProjectTaskAdvisor, type AdvisorMessage } from './useProjectTaskAdvisor'

/** How to go about a task, and whatever one wants to know after that. */
export function TaskAdvisor({ task }: { task: TaskDetails }) {
  const { t } = useTranslation('work')
  const { ask, isThinking } = useProjectTaskAdvisor()
  const [messages, setMessages] = useState<AdvisorMessage[]>([])
  const [text, setText] = useState('')
  const [problem, setProblem] = useState<string>()
  async function send(content?: string) {
    const said: AdvisorMessage[] = content ? [...messages, { role: 'user', content }] : messages
    setProblem(undefined)
    try {
      const answer = await ask({
        mode: content ? 'chat' : 'plan',
        task: {
          title: task.title.slice(0, 500),
          description: task.description?.slice(0, 8000) ?? null,
          due: dueDay(task),
          blockers: task.blockers.flatMap((one) => (one.task && !one.task.deleted_at ? one.task.title : [])),
        },
        project: task.project,
        messages: said.slice(-20),
      })
      setMessages([...said, { role: 'assistant', content: answer }])
      setText('')
    } catch (error) {
      const words = error instanceof Error && !isNetworkFailure(error) ? error.message : ''
      setProblem(words || t('advisor.failed', 'The AI Advisor is unavailable right now.'))
    }
  }
  return (
    <section className="grid gap-3 text-sm">
      {messages.length === 0 && (
        <div>
          <Button size="sm" icon={Sparkles} loading={isThinking} onClick={() => send()}>
            {t('advisor.ask', 'How do I go about this?')}
          </Button>
        </div>
      )}
      {messages.map(({ role, content }, index) => (
        // A conversation only grows at its end.
        // oxlint-disable-next-line react/no-array-index-key
        <div key={index} className={role === 'user' ? 'font-medium' : 'rounded-lg bg-muted p-3'}>
          {role === 'user' ? content : renderAdvisorText(content)}
        </div>
      ))}
      {messages.length > 0 && (
        <form
          className="flex items-center gap-1"
          onSubmit={(event) => {
            event.preventDefault()
            if (text.trim() && !isThinking) void send(text.trim())
          }}
        >
          <div className="min-w-0 flex-1">
            <TextField
              hideLabel
              size="sm"
              autoComplete="off"
              label={t('advisor.further', 'Ask more')}
              placeholder={t('advisor.further', 'Ask more')}
              value={text}
              onChange={setText}
            />
          </div>
          <IconButton type="submit" size="sm" icon={Send} loading={isThinking} label={t('send', 'Send')} />
        </form>
      )}
      {problem && (
        <p role="alert" className="text-red-text">
          {problem}
        </p>
      )}
    </section>
  )
}
