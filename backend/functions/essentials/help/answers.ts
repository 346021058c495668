import * as v from 'valibot'
import { limiter } from '~/backend/server/limiter'
import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import type { HelpText } from '~/packages/core/help/findArticles'
import { colon } from '~/packages/core/languages/colon'
import { comma } from '~/packages/core/languages/comma'
import { letterIn, type Letter } from '~/packages/core/languages/letterIn'

export const askedQuestion = v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(2000))

/** Those that come closest of what the person is offered. */
export const offeredArticles = v.pipe(
  v.array(
    v.object({
      id: v.pipe(v.string(), v.regex(/^[\w-]{1,60}$/)),
      title: v.pipe(v.string(), v.maxLength(200)),
      text: v.pipe(v.string(), v.maxLength(8000)),
    }),
  ),
  v.maxLength(20),
)

export const questionsOfPerson = limiter(30, 60_000)

/** A link that the help panel opens as a guide. */
const link = ({ id, title }: HelpText) => `[${title}](help:${id})`

/** In the language of the person, whose articles are in it, too. */
export async function wordsFor({ asService, request, userId }: FunctionCall): Promise<Letter> {
  const [person] = await asService((sql) =>
    sql.query<{ locale: string | null }>('select locale from profiles where user_id = $1', [userId]),
  )
  return letterIn(person?.locale ?? request.headers.get('accept-language'))
}

export const namesOf = (articles: HelpText[], { t, language }: Letter) =>
  articles.length > 0
    ? `\n\n${t('notices:help.more', 'Read more')}${colon(language)}${articles.map(link).join(comma(language))}`
    : ''

export const namesArticle = (answer: string) => answer.includes('](help:')

export function instructions(articles: HelpText[]): string {
  const texts = articles.map((article) => `## ${link(article)}\n${article.text}`)
  return [
    'You are the help of Zorvex, a business application. Answer in the language of the question, in a few short',
    'sentences or numbered steps, in Markdown. Use only the help articles below. If they do not answer the question,',
    'say so and suggest "Report or ask" in the help panel. Never invent pages, buttons or features. End with the',
    'articles that you answered from, as the links that their headings are. What the company itself does and knows, such as',
    'its recipes, prices and rules, stands in its documents: for that lead to [Ask AI](/intelligence/brain/chat).',
    '',
    ...texts,
  ].join('\n')
}

/** Without a provider the help articles speak for themselves. */
export function plainHelp([best, ...others]: HelpText[], letter: Letter): string {
  const { t } = letter
  if (!best) {
    return `${t('notices:help.nothing', 'Nothing found. Try other words')}\n\n[${t('notices:help.ask', 'Ask AI')}](/intelligence/brain/chat)`
  }
  const notice = t('notices:help.closest', 'AI is not available here yet. These passages come closest:')
  return `${notice}\n\n${link(best)}\n\n${best.text}${namesOf(others, letter)}`
}
