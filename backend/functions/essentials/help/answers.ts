import * as v from 'valibot'
import { limiter } from '~/backend/server/limiter'
import type { HelpText } from '~/packages/core/help/findArticles'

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

export const namesOf = (articles: HelpText[]) =>
  articles.length > 0 ? `\n\nFrom the help: ${articles.map(link).join(', ')}` : ''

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
export function plainHelp([best, ...others]: HelpText[]): string {
  const notice = 'AI is not available here yet, so I can only look into the help articles.'
  if (!best) {
    const company = 'For what the company has written down, use [Ask AI](/intelligence/brain/chat).'
    return `${notice} None of them answers this. ${company} **Report or ask** in the help reaches a person.`
  }
  const more = others.length > 0 ? `\n\nSee also: ${others.map(link).join(', ')}` : ''
  return `${notice} This comes closest, from ${link(best)}:\n\n${best.text}${more}`
}
