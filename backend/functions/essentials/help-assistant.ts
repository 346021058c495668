/*
 * Answers a question in a running conversation as a stream of chat events. The articles are
 * searched for the three best matches, and the model gets the instructions, the earlier turns and
 * the new question. Its words are passed on as they arrive, and names of articles follow if it
 * gave none.
 */
import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import type { ChatMessage } from '~/packages/core/ai/chatStyles'
import { findArticles } from '~/packages/core/help/findArticles'
import { streamEvents, writeChatAnswer } from '~/backend/functions/core/ai/plainChat'
import { providerOf, type Provider } from '~/backend/functions/core/ai/provider'
import { streamWords } from '~/backend/functions/core/ai/streamWords'
import {
  askedQuestion,
  instructions,
  namesArticle,
  namesOf,
  offeredArticles,
  plainHelp,
  questionsOfPerson,
  wordsFor,
} from './help/answers'

const turn = v.object({ role: v.picklist(['user', 'assistant']), content: v.pipe(v.string(), v.maxLength(8000)) })
const ask = v.object({
  question: askedQuestion,
  /** What was said before. */
  history: v.optional(v.pipe(v.array(turn), v.maxLength(20)), []),
  articles: offeredArticles,
})

/**
 * Pieces are passed on at once but also collected, since a name may be split between two of them
 * and can be looked for only in the whole text.
 */
async function* writeAnswer(provider: Provider, messages: ChatMessage[], names: string, signal: AbortSignal) {
  let text = ''
  for await (const piece of streamWords(provider, messages, 800, signal)) {
    text += piece
    yield piece
  }
  if (!namesArticle(text)) yield names
}

/** Answers questions about the product from its help articles, and names them. */
export default edgeFunction(async (call) => {
  const { request, userId } = call
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  if (!questionsOfPerson.take(userId)) throw new FunctionProblem(429, 'Too many questions. Wait a minute')
  const { question, history, articles } = await readBody(request, ask)
  const found = findArticles(question, articles).slice(0, 3)
  const [provider, letter] = await Promise.all([providerOf(call), wordsFor(call)])
  // Without a provider there is nothing to wait for, so the ready text goes out whole, still as a
  // stream.
  if (!provider) return writeChatAnswer({ stream: true }, plainHelp(found, letter))
  const messages: ChatMessage[] = [
    { role: 'system', content: instructions(articles) },
    ...history,
    { role: 'user', content: question },
  ]
  // Each piece is wrapped as a chat delta, and the signal of the request is handed down to the
  // model call.
  return streamEvents(writeAnswer(provider, messages, namesOf(found, letter), request.signal), (content) => ({
    choices: [{ index: 0, delta: { content } }],
  }))
})
