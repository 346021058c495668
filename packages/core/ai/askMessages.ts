/** A passage that was found for a question. Its words are read anew each time, by whoever may still open its document. */
export type AskPassage = {
  documentId: string
  /** Of a page of the wiki. */
  entityId?: string
  fileName: string
  sourceUrl: string
  /** Where in the document it stands. */
  place: number
  score: number
}

export type AskMessage = {
  id: string
  role: 'user' | 'assistant'
  content: string
  /** As ISO 8601. */
  timestamp: string
  /** What the answer was written from. */
  sources?: AskPassage[]
  /** Why no AI wrote the answer. */
  plain?: 'quoted' | 'nothing found'
}

/** What a streamed answer begins with, before its words. */
export type AskHead = Pick<AskMessage, 'sources' | 'plain'>
