import type { Text } from '~/packages/core/text'
import type { ByContext, HelpAction, HelpArticle } from './helpArticle'
import { isOffered, type HelpContext } from './helpAudience'

export type HelpFaqMatch = { id: string; answer: Text; actions: HelpAction[]; source: 'faq' }

const valueFor = <Value extends object>(value: ByContext<Value>, context: HelpContext): Value =>
  typeof value === 'function' ? value(context) : value

export function answerOf(article: HelpArticle, context: HelpContext): HelpFaqMatch {
  const { id, answer, actions = [] } = article
  return { id, answer: valueFor(answer, context), actions: valueFor(actions, context), source: 'faq' }
}

/** What this person is offered. */
export function filterHelpEntries(context: HelpContext, articles: HelpArticle[]): HelpArticle[] {
  return articles.filter((article) => isOffered(article, context))
}

/** The ready answer that fits a question best; of equally good ones the first. */
export function matchHelpFaq(
  question: string,
  context: HelpContext,
  articles: HelpArticle[],
): HelpFaqMatch | undefined {
  const asked = question.trim()
  if (asked.length < 3) return undefined
  const scoreOf = ({ patterns, priority = 0 }: HelpArticle) => 10 * patterns.length + priority
  const [best] = filterHelpEntries(context, articles)
    .filter(({ patterns }) => patterns.every((pattern) => pattern.test(asked)))
    .toSorted((a, b) => scoreOf(b) - scoreOf(a))
  return best && answerOf(best, context)
}
