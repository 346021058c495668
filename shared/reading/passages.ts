import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

/** What a document says at one place, for whoever may open it. */
export const passageQuery = (documentId: string, place: number) =>
  backendQuery(['kb-passage', documentId, place], () =>
    backendClient.from('kb_passages').select('body').match({ document_id: documentId, place }).limit(1),
  )

/** An address of a document or page, opened where the passage stands. */
export const withPassage = (address: string, documentId: string, place: number): string =>
  `${address}${address.includes('?') ? '&' : '?'}passage=${documentId}.${place}`
