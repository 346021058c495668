import type { CanvasElement } from '~/shared/drawing/page/element'
import { membersByContainer } from '~/shared/drawing/page/elementTree'
import { fitGroup } from './fitGroup'
import { hasAutoLayout, layOutFrame } from './layOutFrame'

const placing = [
  ...(['x', 'y', 'width', 'height', 'rotation', 'scaleX', 'scaleY', 'skewX', 'skewY', 'transformOrigin'] as const),
  ...(['visible', 'parentId', 'childSizing'] as const),
]
const holding = ['width', 'height', 'children', 'mask', 'autoLayout', 'childSizing'] as const

/** More rounds than containers lie in each other: a layout without an end would stop the editor. */
const mostRounds = 40

type Pair = [before: CanvasElement | undefined, after: CanvasElement]

const differ = ([before, after]: Pair, fields: readonly (keyof CanvasElement)[]) =>
  fields.some((field) => before?.[field] !== after[field])

const isFitted = (element: CanvasElement) => element.type === 'group' || hasAutoLayout(element)

/** The containers around what has another place, and those that hold something else or have another size. */
const concerned = (changed: Pair[]): Set<string> =>
  new Set(
    changed.flatMap((pair) => {
      const [, { id, parentId }] = pair
      return [
        ...(parentId && differ(pair, placing) ? [parentId] : []),
        ...(isFitted(pair[1]) && differ(pair, holding) ? [id] : []),
      ]
    }),
  )

/**
 * Keeps groups as large as what lies in them, and frames with a layout laid out, from the innermost outwards. A frame that
 * gets another width from the one around it is laid out again, too. What isn't touched stays as it is.
 */
export function fitContainers(elements: CanvasElement[], changed: Pair[]): CanvasElement[] {
  let waiting = concerned(changed)
  if (!waiting.size) return elements
  const byId = new Map(elements.map((element) => [element.id, element]))
  const members = membersByContainer(elements)
  const membersOf = (id: string) => (members.get(id) ?? []).map((member) => byId.get(member.id) ?? member)
  const fitted = new Set<string>()
  for (let round = 0; waiting.size && round < mostRounds; round += 1) {
    const following = new Set<string>()
    for (const id of waiting) {
      const container = byId.get(id)
      if (!container || !isFitted(container)) continue
      const around = byId.get(container.parentId ?? '')
      const records =
        container.type === 'group' ? fitGroup(container, membersOf(id)) : layOutFrame(container, around, membersOf)
      for (const record of records) {
        const pair: Pair = [byId.get(record.id), record]
        if (record.id === id && around && differ(pair, placing)) following.add(around.id)
        if (record.parentId === id && isFitted(record) && differ(pair, holding)) following.add(record.id)
        byId.set(record.id, record)
        fitted.add(record.id)
      }
    }
    waiting = following
  }
  return fitted.size ? elements.map((element) => byId.get(element.id) ?? element) : elements
}
