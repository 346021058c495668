import { askForWords } from '~/backend/functions/core/ai/askForWords'
import type { Provider } from '~/backend/functions/core/ai/provider'
import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import type { AskPassage } from '~/packages/core/ai/askMessages'
import { wordsOf, type ChatMessage } from '~/packages/core/ai/chatStyles'

export type FoundPassage = AskPassage & { body: string }

const most = 12

/** Its words are read again by whoever looks at the answer, and may. */
export function withoutWords({ documentId, entityId, fileName, sourceUrl, place, score }: FoundPassage): AskPassage {
  return { documentId, entityId, fileName, sourceUrl, place, score }
}

type Found = FoundPassage & { entityType: string }

/** With the address at which its document opens. */
function addressed({ entityType, entityId, ...passage }: Found): FoundPassage {
  const isPage = entityType === 'knowledge_page'
  const sourceUrl = isPage
    ? `/knowledge/${entityId}`
    : entityType === 'transcription'
      ? `/intelligence/live/ai-notes/${entityId}?tab=transcript`
      : `/intelligence/kb?document=${entityId}`
  return { ...passage, ...(isPage && { entityId }), sourceUrl }
}

/** The passages that come closest to any of the questions, the best first, as far as the caller may read them. */
export async function findPassages(
  { asCaller }: FunctionCall,
  workspaceId: string,
  questions: string[],
): Promise<FoundPassage[]> {
  const found = await asCaller((sql) =>
    sql.query<Found>(
      `select distinct on (f.document_id, f.body) f.document_id as "documentId", f.entity_id as "entityId",
         f.entity_type as "entityType", f.title as "fileName", f.body, f.score, coalesce(p.place, 1) as place
       from unnest($2::text[]) question cross join search_knowledge($1, question, $3) f
       left join lateral (select place from kb_passages where document_id = f.document_id and body = f.body limit 1) p on true
       order by f.document_id, f.body, f.score desc`,
      [workspaceId, questions, most],
    ),
  )
  return found
    .toSorted((one, other) => other.score - one.score)
    .slice(0, most)
    .map(addressed)
}

/** The documents that are called most like a question, where none says anything on it. */
export async function findNearest(
  { asCaller }: FunctionCall,
  workspaceId: string,
  question: string,
): Promise<FoundPassage[]> {
  const found = await asCaller((sql) =>
    sql.query<Found>(
      `select document_id as "documentId", entity_id as "entityId", entity_type as "entityType", title as "fileName",
         '' as body, score, 1 as place from nearest_documents($1, $2)`,
      [workspaceId, question],
    ),
  )
  return found.map(addressed)
}

const task = [
  'You choose the words with which documents are searched. From the last question, and from what was said before it where',
  'it refers to that, write one line of at most eight words to search for: the things that it is about, and what the answer',
  'would call them. Write such a line in each language that the titles of the documents are in, and nothing else.',
].join(' ')

/** What to look for, in the languages of the documents. */
export async function wordsToFind(
  call: FunctionCall,
  provider: Provider,
  workspaceId: string,
  conversation: ChatMessage[],
): Promise<string[]> {
  const titles = await call.asCaller((sql) =>
    sql.query<{ title: string }>('select left(title, 80) as title from nearest_documents($1, p_limit => 12)', [
      workspaceId,
    ]),
  )
  const said = conversation.slice(-5).map(({ role, content }) => `${role}: ${wordsOf(content).slice(0, 600)}`)
  const content = `Titles:\n${titles.map(({ title }) => title).join('\n')}\n\nConversation:\n${said.join('\n')}`
  const messages: ChatMessage[] = [
    { role: 'system', content: task },
    { role: 'user', content },
  ]
  const words = await askForWords(provider, messages, 80, AbortSignal.timeout(8000))
  const lines = words.split('\n').map((line) => line.trim().slice(0, 200))
  return lines.filter(Boolean).slice(0, 4)
}
