import type { OpenedSigning, SigningLook } from './openedSigning'

/**
 * What the address of a SignLink leads to: a question for name and mail address, the document of whoever has confirmed theirs, or
 * their copy once they have signed it.
 */
export type OpenedSignLink = SigningLook & {
  state: 'email' | 'form' | 'completed'
  document: string
  description: string
  /** Of whoever has confirmed their address in this browser. */
  signer: { name: string; email: string } | null
  submissionId: string | null
} & Pick<OpenedSigning, 'file' | 'pages' | 'fields'>
