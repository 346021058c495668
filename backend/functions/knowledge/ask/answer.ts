import { words } from '~/backend/functions/core/ai/plainChat'
import type { Provider } from '~/backend/functions/core/ai/provider'
import { streamWords } from '~/backend/functions/core/ai/streamWords'
import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import type { AskHead } from '~/packages/core/ai/askMessages'
import { wordsOf, type ChatMessage } from '~/packages/core/ai/chatStyles'
import { askMessages, fitting, quotedAnswer } from './conversation'
import { findNearest, findPassages, wordsToFind, type FoundPassage } from './findPassages'
import { keepGoing } from './keepGoing'

export type Begun = { passages: FoundPassage[]; words: AsyncIterable<string>; plain?: AskHead['plain'] }

/** What a document says, not just what it is called. */
const telling = (passages: FoundPassage[]) => fitting(passages.filter(({ body }) => body.trim() !== ''))

async function nothingFound(call: FunctionCall, workspaceId: string, question: string): Promise<Begun> {
  const passages = await findNearest(call, workspaceId, question)
  return { passages, words: words(''), plain: 'nothing found' }
}

/** The best passages themselves, with their documents. */
export async function answerPlainly(call: FunctionCall, workspaceId: string, question: string): Promise<Begun> {
  const passages = telling(await findPassages(call, workspaceId, [question])).slice(0, 3)
  if (passages.length === 0) return nothingFound(call, workspaceId, question)
  return { passages, words: words(quotedAnswer(passages, question)), plain: 'quoted' }
}

/** So many of the best passages have to be at hand for an answer that was begun without knowing them. */
const decisive = 3

/**
 * The provider first says what to look for. Meanwhile it begins an answer from what the question's own words found, which
 * holds if the best passages are among them.
 */
export async function answerBy(
  provider: Provider,
  call: FunctionCall,
  workspaceId: string,
  question: string,
  history: ChatMessage[],
  signal: AbortSignal,
): Promise<Begun> {
  const write = (passages: FoundPassage[], until: AbortSignal) =>
    keepGoing(streamWords(provider, askMessages(question, passages, history), 1500, until))
  const wanted = wordsToFind(call, provider, workspaceId, [...history, { role: 'user', content: question }])
  wanted.catch(() => undefined)
  // What "it" is was said in the question before.
  const last = history.findLast(({ role }) => role === 'user')
  const wordings = last ? [question, `${wordsOf(last.content)} ${question}`] : [question]
  const own = telling(await findPassages(call, workspaceId, wordings))
  const dropped = new AbortController()
  const begun = own.length > 0 ? write(own, AbortSignal.any([signal, dropped.signal])) : undefined
  const lines = await wanted.catch((problem: unknown) => {
    // Where nothing was looked for it is not known that nothing is there.
    if (!begun) throw problem
    return []
  })
  const found = lines.length > 0 ? telling(await findPassages(call, workspaceId, lines)) : []
  const isThere = ({ documentId, place }: FoundPassage) =>
    own.some((one) => one.documentId === documentId && one.place === place)
  if (begun && found.slice(0, decisive).every(isThere)) return { passages: own, words: begun }
  dropped.abort()
  if (found.length > 0) return { passages: found, words: write(found, signal) }
  const nothing = await nothingFound(call, workspaceId, question)
  // What was said before may be enough.
  return history.length > 0 ? { passages: nothing.passages, words: write([], signal) } : nothing
}
