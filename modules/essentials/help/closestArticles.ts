import { findArticles, type HelpText } from '~/packages/core/help/findArticles'
import type { HelpContext } from '~/packages/core/help/helpAudience'
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { answerOf } from '~/packages/core/help/helpFaq'
import type { Translate } from '~/packages/core/translations'

/** What the assistant reads before it answers. */
const mostArticles = 20

/** The articles that come closest to a question, in the person's language. */
export function closestArticles(question: string, articles: HelpArticle[], context: HelpContext, t: Translate) {
  const texts = articles.map((article): HelpText => {
    const { answer } = answerOf(article, context)
    const { id, title } = article
    return { id, title: t(title.key, title.english), text: t(answer.key, answer.english) }
  })
  // A question in another language finds nothing; then the first ones have to do.
  return [...new Set([...findArticles(question, texts), ...texts])].slice(0, mostArticles)
}
