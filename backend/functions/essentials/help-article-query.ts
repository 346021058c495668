/*
 * Answers one question in a single piece, without earlier turns. The question is matched against
 * the articles sent along with it, and a language model words the answer if a provider is set up;
 * otherwise plainHelp makes one from the matches.
 */
import * as v from 'valibot'
import { askForWords } from '~/backend/functions/core/ai/askForWords'
import { providerOf } from '~/backend/functions/core/ai/provider'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { findArticles } from '~/packages/core/help/findArticles'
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

const ask = v.object({
  question: askedQuestion,
  workspaceId: v.optional(v.string()),
  articles: v.optional(offeredArticles, []),
})

/** Answers a single question from the help articles as a whole, with the articles that it is taken from. */
export default edgeFunction(async (call) => {
  const { request, userId } = call
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  if (!questionsOfPerson.take(userId)) throw new FunctionProblem(429, 'Too many questions. Wait a minute')
  const { question, articles } = await readBody(request, ask)
  const found = findArticles(question, articles).slice(0, 3)
  const [provider, letter] = await Promise.all([providerOf(call), wordsFor(call)])
  const messages = [
    { role: 'system' as const, content: instructions(articles) },
    { role: 'user' as const, content: question },
  ]
  // The model is given all the articles through its instructions, while the three best matches
  // serve the plain answer, the added names and the list that is returned.
  const answer = provider ? await askForWords(provider, messages, 800, request.signal) : plainHelp(found, letter)
  // An answer in which namesArticle finds no article gets the names of the matches added at its
  // end.
  return {
    response: namesArticle(answer) ? answer : answer + namesOf(found, letter),
    source: 'help_articles',
    articles: found.map(({ id, title }) => ({ id, title })),
    sources: [] as string[],
    requestId: crypto.randomUUID(),
  }
})
