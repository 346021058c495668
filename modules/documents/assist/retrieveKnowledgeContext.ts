import * as v from 'valibot'
import { createAIGatewayClient } from '~/packages/core/ai/aiGatewayClient'

/** A passage of the company's knowledge, with the page that it stands on. */
export type KnowledgeChunk = {
  folderId?: string
  folderName?: string
  pageTitle?: string
  snippet: string
  score?: number
}

const textOrNone = v.fallback(v.optional(v.string()), undefined)
const chunk = v.object({
  folderId: textOrNone,
  folderName: textOrNone,
  pageTitle: textOrNone,
  snippet: v.fallback(v.string(), ''),
  score: v.fallback(v.optional(v.number()), undefined),
})
const answer = v.pipe(v.string(), v.parseJson(), v.object({ chunks: v.fallback(v.array(chunk), []) }))

/** What the chosen folders say of a question. Nothing where that cannot be found out: the AI then works without it. */
export async function retrieveKnowledgeContext(
  query: string,
  folderIds: string[],
  topK = 12,
): Promise<KnowledgeChunk[]> {
  if (!query.trim() || folderIds.length === 0) return []
  const task =
    `Retrieve up to ${topK} most relevant chunks for the user's query, filtered to these knowledge folders: ` +
    `${folderIds.join(', ')}. Return JSON: {"chunks":[{"folderId","folderName","pageTitle","snippet","score"}]}.`
  try {
    const { content } = await createAIGatewayClient().complete({
      model: 'rag-knowledge-base',
      max_tokens: 4096,
      messages: [
        { role: 'system', content: task },
        { role: 'user', content: query },
      ],
    })
    // Models like to put words or a fence around it.
    const read = v.safeParse(answer, /\{[^]*\}/.exec(content)?.[0] ?? '{}')
    return read.success ? read.output.chunks.filter(({ snippet }) => snippet !== '') : []
  } catch (error) {
    console.warn('[kb-context] retrieval failed, will run action without KB:', error)
    return []
  }
}
