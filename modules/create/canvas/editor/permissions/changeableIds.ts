import type { CanvasElement, ElementPatch } from '~/modules/create/canvas/document/element'
import type { OpenDesign } from '~/modules/create/canvas/editor/openDesign'
import { operationsOf } from './operationsOf'

/** Those of the elements into which this person may write such fields now. */
export const changeableIds = (design: OpenDesign, elements: CanvasElement[], fields: ElementPatch): string[] =>
  elements.filter(({ id }) => operationsOf(fields).every((operation) => design.may(id, operation))).map(({ id }) => id)
