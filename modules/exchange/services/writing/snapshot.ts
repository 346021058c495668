import type { DocumentPageSettings } from '~/shared/writing/document/pageSettings'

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

type Said = { text: string; author: string; date: string }

/** What was said about words of the text, which carry the id of its passage. */
export type TextComment = Said & { passageId: string; isResolved: boolean; replies: Said[] }

/** How a file of a word processor names a quote, which may hold lists and tables and is kept together by it. */
export const quoteTag = 'quote'
