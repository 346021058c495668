/*
 * Draws one question with its answer, action buttons and error. While the question is open and has
 * no text yet, Thinking stands in for the answer and gives way to the first text that arrives.
 * Answer, actions and error are tested separately, so a partial answer can stand above an error.
 * Clicks go to the parent through the callbacks.
 */
import { ArrowRight } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { AskErrorBubble } from './AskErrorBubble'
import { HelpAnswer } from './HelpAnswer'
import { thinkingMessagesFor } from './thinkingMessages'
import type { Question } from './useQuestions'

type Props = {
  question: Question
  onOpen: (href: string) => void
  onGuide: (articleId: string) => void
  onAskAgain: () => void
}

/** A question, the answer as it is written, and the buttons that do what it says. */
export function QuestionView({ question: { question, answer, actions, isOpen, error }, ...on }: Props) {
  const { t } = useTranslation()
  return (
    <article className="grid grid-cols-1 gap-3">
      <p className="ms-8 w-fit max-w-full justify-self-end rounded-lg bg-primary-soft px-3 py-2 text-sm wrap-break-word whitespace-pre-wrap">
        {question}
      </p>
      {isOpen && !answer && <Thinking question={question} />}
      {answer && (
        <div aria-live="polite" aria-busy={isOpen} className="text-sm">
          <HelpAnswer text={answer} onGuide={on.onGuide} />
        </div>
      )}
      {actions.length > 0 && (
        <p className="flex flex-wrap gap-2">
          {actions.map(({ label, href }) => (
            <Button key={href} size="sm" trailingIcon={ArrowRight} onClick={() => on.onOpen(href)}>
              {t(label.key, label.english)}
            </Button>
          ))}
        </p>
      )}
      {error && <AskErrorBubble error={error} onAction={on.onAskAgain} />}
    </article>
  )
}

/** Steps through what is looked at, and stays at the last. */
function Thinking({ question }: { question: string }) {
  const { t } = useTranslation()
  const [step, setStep] = useState(0)
  const messages = thinkingMessagesFor(question)
  useEffect(() => {
    // The updater function receives the current step, so one timer started on mount is enough and
    // the effect needs no dependencies. The cleanup stops it once Thinking is removed.
    const timer = setInterval(() => setStep((now) => now + 1), 1200)
    return () => clearInterval(timer)
  }, [])
  // The counter runs on past the end and Math.min holds the index: with 4 messages, step 2 shows
  // the third, and step 9 still shows the fourth, at index 3. The list must hold at least one
  // message, because an empty one would give index -1.
  const message = messages[Math.min(step, messages.length - 1)]!
  return (
    <output className="block animate-skeleton text-sm text-muted-foreground">{t(message.key, message.english)}</output>
  )
}
