import { isPlainShape } from '~/shared/drawing/elements/shape/PlainShapes'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { membersByContainer } from '~/shared/drawing/page/elementTree'
import { framesOn } from '~/shared/drawing/page/framesOn'
import { bareElement } from './bareElement'

/** With fewer texts and pictures a canvas is painted before its stored pictures have come. */
const worthIt = 300

const isLaidOut = (element: CanvasElement) =>
  element.type !== 'frame' && element.type !== 'group' && !isPlainShape(bareElement(element))

/** What nobody sees: the order says already what lies above. */
const unseen = new Set(['zIndex', 'name', 'isNamed', 'locked'])
/** Files are loaded from another address each time. */
const passing = /^(blob:|https?:.*\/object\/sign\/)/

/** Says in a few signs what elements look like, in whatever order their fields stand. */
function fingerprintOf(elements: CanvasElement[]): string {
  let [first, second] = [0x811c9dc5, 0x9e3779b9]
  for (const element of elements) {
    const fields = Object.entries(element).filter(([field, value]) => value !== undefined && !unseen.has(field))
    const text = JSON.stringify(
      fields.toSorted(([one], [other]) => (one < other ? -1 : 1)),
      (_, value: unknown) => (typeof value === 'string' && passing.test(value) ? '' : value),
    )
    for (let at = 0; at < text.length; at++) {
      const sign = text.charCodeAt(at)
      first = Math.imul(first ^ sign, 0x01000193)
      second = Math.imul(second ^ sign, 0x85ebca6b) ^ (second >>> 15)
    }
  }
  return [first, second].map((part) => (part >>> 0).toString(36)).join('')
}

/** The names of the pictures that a canvas should have, by the ids of its frames. Where all is painted soon it needs none. */
export function pictureNames({ elements, ...page }: DesignPage): Map<string, string> {
  const names = new Map<string, string>()
  if (elements.filter(isLaidOut).length < worthIt) return names
  const members = membersByContainer(elements)
  const inside = (id: string): CanvasElement[] =>
    (members.get(id) ?? []).flatMap((element) => [element, ...inside(element.id)])
  const byId = new Map(elements.map((element) => [element.id, element]))
  for (const { id } of framesOn({ ...page, elements })) {
    const [frame, shown] = [byId.get(id), inside(id)]
    if (!frame || !shown.some(isLaidOut)) continue
    names.set(id, `${id.replaceAll(/[^\w-]/g, '-')}.${fingerprintOf([bareElement(frame), ...shown])}`)
  }
  return names
}
