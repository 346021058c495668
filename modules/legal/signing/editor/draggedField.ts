import type { DragEvent } from 'react'
import { fieldTypes, type FieldType } from '~/packages/core/signing/envelopeFields'

/** Under this name a kind of field is carried from the panel to the document. */
export const draggedField = 'application/x-envelope-field'

export const draggedType = (event: DragEvent): FieldType | undefined =>
  fieldTypes.find((type) => type === event.dataTransfer.getData(draggedField))
