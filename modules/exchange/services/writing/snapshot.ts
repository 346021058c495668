import type { DocumentPageSettings } from '~/modules/documents/services/pageSettings'

/** A picture as files take it. */
export type FilePicture = { data: Uint8Array<ArrayBuffer>; type: 'png' | 'jpg'; width: number; height: number }

/** A document as it stood when somebody exported it. */
export type DocumentSnapshot = {
  title: string
  language: string
  /** All of its text, with its suggestions. */
  html: string
  settings: DocumentPageSettings
}
