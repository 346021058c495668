import type { SignableField } from '~/packages/core/knowledge/signableDocument'
import type { SentCode, SigningLook } from './openedSigning'

/**
 * What the link of a document leads to: the document, a question for the code from a mail, the news that it is signed, or its end.
 */
export type SignableState = 'open' | 'code' | 'signed' | 'declined' | 'cancelled' | 'expired'

export type OpenedSignable = SigningLook & {
  state: SignableState
  /** Where one is asked for. */
  code?: SentCode
  document: string
  sender: { name: string; email: string | null }
  recipient: { name: string; email: string }
  message: string
  lastDay: string
  /** As markup, with a place for each of the fields; empty where the document is closed. */
  html: string
  fields: SignableField[]
}
