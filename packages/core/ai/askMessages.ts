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
  /** Its document is closed to the reader by now, and has no name here. */
  isClosed?: boolean
}

export type AskMessage = {
  id: string
  role: 'user' | 'assistant'
  content: string
  /** As ISO 8601. */
  timestamp: string
  /** What the answer was written from. */
  sources?: AskPassage[]
  /** The documents whose words it may repeat, also by way of earlier answers. */
  restsOn?: string[]
  /** It came from a document that is closed to the reader by now, and has no words here. */
  isClosed?: boolean
  /** Why no AI wrote the answer, or none was written at all. */
  plain?: 'quoted' | 'nothing found' | 'stopped'
}

/** What a streamed answer begins with, before its words. */
export type AskHead = Pick<AskMessage, 'sources' | 'restsOn' | 'plain'>
