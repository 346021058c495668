import { useEffect, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AIGatewayError } from '~/packages/core/ai/gatewayErrors'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import type { HelpAction, HelpArticle } from '~/packages/core/help/helpArticle'
import { answerOf, matchHelpFaq, type HelpFaqMatch } from '~/packages/core/help/helpFaq'
import { askAssistant } from '~/packages/core/help/askAssistant'
import type { AskError } from './AskErrorBubble'
import { closestArticles } from './closestArticles'
import { useHelpArticles } from './useHelpArticles'

/** A question with what is known of its answer so far. */
export type Question = {
  id: string
  question: string
  answer: string
  actions: HelpAction[]
  isOpen: boolean
  error?: AskError
}

/** The questions of one visit to the help. The catalogue answers at once, the assistant answers all others. */
export function useQuestions() {
  const { t } = useTranslation()
  const { context, articles } = useHelpArticles()
  const [questions, setQuestions] = useState<Question[]>([])
  const request = useRef<AbortController>(undefined)
  useEffect(() => () => request.current?.abort(), [])

  const change = (id: string, part: (question: Question) => Partial<Question>) =>
    setQuestions((all) => all.map((one) => (one.id === id ? { ...one, ...part(one) } : one)))

  const errorOf = (error: unknown): AskError => {
    const actions = [{ id: 'retry', label: t('common:tryAgain', 'Try again') }]
    if (error instanceof AIGatewayError && error.type === 'rate_limit_error') {
      return { message: t('help:ask.tooMany', 'Too many questions for now. Wait a minute and ask again.'), actions }
    }
    if (isNetworkFailure(error)) {
      return { message: t('help:ask.offline', 'Help is not available offline.'), actions }
    }
    const message = t('help:ask.failed', 'The answer could not be written.')
    return { message, detail: error instanceof Error ? error.message : undefined, actions }
  }

  const write = async (id: string, question: string) => {
    request.current?.abort()
    const controller = new AbortController()
    request.current = controller
    const history = questions
      .filter(({ id: other, answer, error }) => other !== id && answer && !error)
      .slice(-3)
      .flatMap((one) => [
        { role: 'user' as const, content: one.question },
        { role: 'assistant' as const, content: one.answer.slice(0, 8000) },
      ])
    const ask = { question, history, articles: closestArticles(question, articles, context, t) }
    try {
      for await (const piece of askAssistant({ ...ask, signal: controller.signal })) {
        change(id, ({ answer }) => ({ answer: answer + piece }))
      }
    } catch (error) {
      if (!controller.signal.aborted) change(id, () => ({ error: errorOf(error) }))
    }
    change(id, () => ({ isOpen: false }))
  }

  const add = (question: string, known?: HelpFaqMatch) => {
    const id = crypto.randomUUID()
    const answer = known ? t(known.answer.key, known.answer.english) : ''
    setQuestions((all) => [...all, { id, question, answer, actions: known?.actions ?? [], isOpen: !known }])
    return id
  }
  const ask = (text: string) => {
    const question = text.trim()
    if (!question) return
    const known = matchHelpFaq(question, context, articles)
    const id = add(question, known)
    if (!known) void write(id, question)
  }
  const read = (article: HelpArticle) => {
    add(t(article.title.key, article.title.english), answerOf(article, context))
  }
  const askAgain = ({ id, question }: Question) => {
    change(id, () => ({ answer: '', error: undefined, isOpen: true }))
    void write(id, question)
  }
  return { questions, ask, askAgain, read }
}
