import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import { operationsOf } from '~/packages/core/templates/rules/elementActs'

function judge(design: OpenDesign, fields: ElementPatch) {
  const { animation: _, ...others } = fields
  const operations = operationsOf(others)
  const mayMove = !('animation' in fields) || design.permissions.get().canAnimate
  return ({ id, locked }: CanvasElement) =>
    mayMove && !design.isReadOnly && !locked && operations.every((operation) => design.may(id, operation))
}

/** Whether there is any among the elements into which this person may write such fields now. */
export const canChangeAny = (design: OpenDesign, elements: CanvasElement[], fields: ElementPatch): boolean =>
  elements.some(judge(design, fields))

/** All of them: asked for when something is written, since there may be thousands. */
export const changeableIds = (design: OpenDesign, elements: CanvasElement[], fields: ElementPatch): string[] =>
  elements.filter(judge(design, fields)).map(({ id }) => id)
