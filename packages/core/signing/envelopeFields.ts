import { beginsRight } from '~/packages/core/languages/beginsRight'
import type { FieldDateFormat } from './writeFieldDate'

/** What a signer can be asked for. */
export const fieldTypes = ['signature', 'initials', 'name', 'email', 'date', 'text', 'checkbox', 'attachment'] as const
export type FieldType = (typeof fieldTypes)[number]

/** Where a field stands, in shares of its page from the top left corner, so that it fits every size. */
export type FieldBox = { page: number; x: number; y: number; width: number; height: number }

/**
 * A place in a document that a signer fills in. "inline" fields stand within the text of a written document, as
 * `<span data-field="id">`, and get their box when it is laid out.
 */
export type EnvelopeField = Partial<FieldBox> & {
  id: string
  type: FieldType
  /** Of a date whose sender is at home where the month comes first. */
  dateFormat?: FieldDateFormat
  signerId: string
  required: boolean
  value: string
  label: string
  placementMode: 'overlay' | 'inline'
  /** The words on the page to which the field is tied. */
  anchorText?: string
}

/** Whether what is filled in stands at the right of its field: beside the words to which it belongs, else as it is read itself. */
export const standsAtRight = ({ anchorText, label }: Pick<EnvelopeField, 'anchorText' | 'label'>, answer: string) =>
  beginsRight(anchorText || label || answer)

/** A picture of a page in `agreement-files`, with the size of the page in points. */
export type EnvelopePage = { path: string; width: number; height: number }
