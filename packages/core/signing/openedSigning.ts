import type { WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'
import type { EnvelopeField, FieldBox } from './envelopeFields'

/** A field as its signer sees it. Pictures and texts stand in `value`, days as "2026-03-10", a tick as "true". */
export type SigningField = FieldBox &
  Pick<EnvelopeField, 'id' | 'type' | 'dateFormat' | 'label' | 'anchorText' | 'required' | 'value'>

/**
 * What the link of a signer leads to: the document; a question for the code from a text message; the news that it is not the
 * person's turn yet, or that they have signed; or the end of the envelope.
 */
export type SigningState = 'open' | 'code' | 'waiting' | 'signed' | 'completed' | 'declined' | 'voided' | 'expired'

/** How a workspace wants its signing pages to look, and what they say. */
export type SigningLook = {
  workspace: WorkspaceSigns & { name: string }
  color: string | null
  /** In place of the signs of the workspace. */
  logo: string | null
  hasLogo: boolean
  hasName: boolean
  /** The colour behind the page, and an address of the picture there. */
  ground: string | null
  picture: string | null
  welcome: string
  legal: string
  completion: string
}

/** A code that was sent and still works, and after how many seconds there can be another one. */
export type SentCode = { isOut: boolean; wait: number }

export type OpenedSigning = SigningLook & {
  state: SigningState
  /** Where one is asked for. */
  code?: SentCode
  id: string
  document: string
  sender: { name: string; email: string | null }
  signer: { name: string; email: string; isCopy: boolean; phoneEnd: string; hasKey: boolean }
  /** The document as a file, for whoever cannot read pictures of its pages. */
  file: string | null
  pages: { address: string; width: number; height: number }[]
  fields: SigningField[]
  /** What those have filled in who signed before: it is signed, too. */
  others?: SigningField[]
}

/** What people called the file that is kept under a key. */
export const attachmentName = (storageKey: string): string => storageKey.split('/').at(-1) ?? ''

export const isPicture = ({ type }: Pick<SigningField, 'type'>): boolean => type === 'signature' || type === 'initials'
