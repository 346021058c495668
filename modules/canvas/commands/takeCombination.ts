import type { Change } from '~/modules/canvas/document/designStore'
import type { OpenDesign } from '~/modules/canvas/editor/openDesign'
import { changeableIds } from '~/modules/canvas/editor/permissions/changeableIds'
import { textPatch } from '~/modules/canvas/text/textPatch'
import { withMembers } from '~/shared/drawing/page/elementTree'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { fillToPaint, readFill } from '~/shared/drawing/paint/fillValue'
import { updateElements } from './changeElements'

const painted = new Set(['rectangle', 'circle', 'shape', 'svg-path', 'icon', 'text', 'frame', 'section'])

/** Colours that go together, for all that is chosen: one after the other, and within one its gradient or its outline. */
export function takeCombination(design: OpenDesign, colors: string[]): Change {
  const { store, state } = design
  const { pageId, selectedIds } = state.get()
  const chosen = withMembers(store.page(pageId)?.elements ?? [], selectedIds).filter(({ type }) => painted.has(type))
  const ids = changeableIds(design, chosen, { fill: '' })
  const [first = '#000000', second = first] = colors
  const alone = ({ fill, stroke, strokeWidth }: CanvasElement): ElementPatch => {
    const now = readFill(fill)
    const stops = now.stops?.map((stop, at) => ({ ...stop, color: colors[at % colors.length] ?? first }))
    return {
      fill: stops ? fillToPaint({ ...now, stops }) : first,
      ...(stroke && strokeWidth && { stroke: second }),
    }
  }
  return updateElements(store, pageId, ids, (element) =>
    ids.length === 1
      ? textPatch(element, alone(element))
      : textPatch(element, { fill: colors[ids.indexOf(element.id) % colors.length] ?? first }),
  )
}
