/*
 * Draws the end of a conversation and, below it, how its last question stands: perhaps still being
 * answered elsewhere, unanswered, or failed. Messages, loading state and problem come in with
 * `chat`, and changes go back through its methods; only the number of messages shown is kept here.
 * "Try again" calls `askAgain` after a problem and `regenerateLast` where a question merely has no
 * answer.
 */
import { useState } from 'react'
import { AIGatewayError } from '~/packages/core/ai/gatewayErrors'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { failureText } from '~/shared/notices/showFailure'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Problem } from '~/shared/ui/Problem'
import { useNow } from '~/shared/ui/useNow'
import { AnswerView } from './AnswerView'
import { QuestionBubble } from './QuestionBubble'
import type { useAskAiChat } from './useAskAiChat'

const step = 20
/** So long the server may still be writing what this page knows nothing of. */
const longestAnswer = 5 * 60_000

/** The latest messages of a conversation; earlier ones on demand. */
export function MessageList({ chat }: { chat: ReturnType<typeof useAskAiChat> }) {
  const { t } = useTranslation('brain')
  const { messages, isLoading, problem } = chat
  const [most, setMost] = useState(step)
  // Counted from the end, so new messages push the oldest shown ones out. Each click adds 40: of
  // 100 messages 20 are shown, then 60, then all, and the button goes.
  const shown = messages.slice(-most)
  const now = useNow().getTime()
  const last = messages.at(-1)
  // An answer follows its question, so a question at the very end has none. In an empty
  // conversation `last` is undefined and this is false.
  const isUnanswered = !isLoading && last?.role === 'user'
  // Found as the same object that `messages` holds, because the list below compares it by identity
  // to decide which bubble may be changed.
  const lastQuestion = messages.findLast(({ role }) => role === 'user')
  // A question of 10:00:00 counts as being answered elsewhere until just before 10:05:00; from
  // then on "Try again" is offered. A timestamp that cannot be parsed gives NaN, which fails the
  // comparison and so offers the button at once.
  const isElsewhere = isUnanswered && !problem && now - Date.parse(last.timestamp) < longestAnswer
  return (
    <>
      {messages.length > most && (
        <div className="flex justify-center">
          <Button size="sm" variant="ghost" onClick={() => setMost(most + 2 * step)}>
            {t('earlier', 'Show earlier questions')}
          </Button>
        </div>
      )}
      {shown.map((message, index) =>
        message.role === 'user' ? (
          <QuestionBubble
            key={message.id}
            text={message.content}
            onChange={
              message === lastQuestion && !isLoading ? (text) => void chat.editUserMessage(message, text) : undefined
            }
          />
        ) : (
          <AnswerView
            key={message.id}
            message={message}
            question={shown[index - 1]?.content ?? ''}
            onAnew={message === last && !isLoading ? chat.regenerateLast : undefined}
          />
        ),
      )}
      {isElsewhere && (
        <output className="block animate-skeleton text-muted-foreground">
          {t('stillWriting', 'The answer is still being written')}
        </output>
      )}
      {isUnanswered && !isElsewhere && (
        <div className="flex flex-wrap items-center gap-2 text-muted-foreground">
          <span>{t('unanswered', 'This question has no answer yet.')}</span>
          <Button size="sm" onClick={() => void (problem ? chat.askAgain() : chat.regenerateLast())}>
            {t('common:tryAgain', 'Try again')}
          </Button>
        </div>
      )}
      {problem !== undefined && !isLoading && (
        <Problem>
          {isNetworkFailure(problem)
            ? t('common:failure.offline', 'This needs a connection. Try again when you are back online')
            : problem instanceof AIGatewayError
              ? problem.message
              : failureText(problem)}
        </Problem>
      )}
    </>
  )
}
