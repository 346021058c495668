import type { CanvasElement, ElementPatch } from '~/modules/create/services/page/element'
import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import { operationsOf } from './operationsOf'

/** Those of the elements into which this person may write such fields now. */
export function changeableIds(design: OpenDesign, elements: CanvasElement[], fields: ElementPatch): string[] {
  const operations = operationsOf(fields)
  const ids = elements.map(({ id }) => id)
  return ids.filter((id) => operations.every((operation) => design.may(id, operation)))
}
