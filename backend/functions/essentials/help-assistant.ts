import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import type { ChatMessage } from '~/packages/core/ai/chatStyles'
import { findArticles, type HelpText } from '~/packages/core/help/findArticles'
import { streamEvents, writeChatAnswer } from '~/backend/functions/core/ai/plainChat'
import { providerOf, type Provider } from '~/backend/functions/core/ai/provider'
import { streamWords } from '~/backend/functions/core/ai/streamWords'

const turn = v.object({ role: v.picklist(['user', 'assistant']), content: v.pipe(v.string(), v.maxLength(8000)) })
const article = v.object({
  id: v.pipe(v.string(), v.regex(/^[\w-]{1,60}$/)),
  title: v.pipe(v.string(), v.maxLength(200)),
  text: v.pipe(v.string(), v.maxLength(8000)),
})
const ask = v.object({
  question: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(2000)),
  /** What was said before. */
  history: v.optional(v.pipe(v.array(turn), v.maxLength(20)), []),
  /** Those that come closest of what the person is offered. */
  articles: v.pipe(v.array(article), v.maxLength(20)),
})

const questionsOfPerson = limiter(30, 60_000)

/** A link that the help panel opens as a guide. */
const link = ({ id, title }: HelpText) => `[${title}](help:${id})`

const namesOf = (articles: HelpText[]) =>
  articles.length > 0 ? `\n\nFrom the help: ${articles.map(link).join(', ')}` : ''

function instructions(articles: HelpText[]): string {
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

async function* writeAnswer(provider: Provider, messages: ChatMessage[], names: string, signal: AbortSignal) {
  let text = ''
  for await (const piece of streamWords(provider, messages, 800, signal)) {
    text += piece
    yield piece
  }
  if (!text.includes('](help:')) yield names
}

/** Without a provider the help articles speak for themselves. */
function plainHelp([best, ...others]: HelpText[]): string {
  const notice = 'No AI provider is connected, so I can only look into the help articles.'
  if (!best) {
    const company = 'For what the company has written down, use [Ask AI](/intelligence/brain/chat).'
    return `${notice} None of them answers this. ${company} **Report or ask** below reaches a person.`
  }
  const more = others.length > 0 ? `\n\nSee also: ${others.map(link).join(', ')}` : ''
  return `${notice} This comes closest, from ${link(best)}:\n\n${best.text}${more}`
}

/** Answers questions about the product from its help articles, and names them. */
export default edgeFunction(async (call) => {
  const { request, userId } = call
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  if (!questionsOfPerson.take(userId)) throw new FunctionProblem(429, 'Too many questions. Wait a minute.')
  const { question, history, articles } = await readBody(request, ask)
  const found = findArticles(question, articles).slice(0, 3)
  const provider = await providerOf(call)
  if (!provider) return writeChatAnswer({ stream: true }, plainHelp(found))
  const messages: ChatMessage[] = [
    { role: 'system', content: instructions(articles) },
    ...history,
    { role: 'user', content: question },
  ]
  return streamEvents(writeAnswer(provider, messages, namesOf(found), request.signal), (content) => ({
    choices: [{ index: 0, delta: { content } }],
  }))
})
