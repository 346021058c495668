/** Elements by the ids under which others refer to them. */
export type ObjectIndex = Map<string, Element>

/** A second in the times of these files. */
export const ticksPerSecond = 254_016_000_000
export const msOfTicks = (ticks: number): number => Math.round((ticks * 1000) / ticksPerSecond)

export const idOf = (element: Element): string | null =>
  element.getAttribute('ObjectID') ?? element.getAttribute('ObjectUID')

export function indexObjects(document: Document): ObjectIndex {
  const index: ObjectIndex = new Map()
  for (const element of document.querySelectorAll('[ObjectID], [ObjectUID]')) {
    const id = idOf(element)
    if (id && !index.has(id)) index.set(id, element)
  }
  return index
}

/** What an element refers to, or the element itself. */
export function followed(element: Element, index?: ObjectIndex): Element {
  const id = element.getAttribute('ObjectRef') ?? element.getAttribute('ObjectURef')
  return (id && index?.get(id)) || element
}

export const childOf = (element: Element, name: string): Element | undefined =>
  [...element.children].find(({ tagName }) => tagName === name)

export const textOf = (element: Element | undefined): string | undefined => element?.textContent?.trim() || undefined

export function numberOf(element: Element | undefined): number | undefined {
  const text = textOf(element)
  const value = text === undefined ? Number.NaN : Number(text)
  return Number.isFinite(value) ? value : undefined
}

const ticksIn = (element: Element | undefined) => element && numberOf(childOf(element, 'Ticks'))

/** A time of an element, wherever the file keeps it; 0 where it has none. */
export function readTicks(element: Element, name: string, index?: ObjectIndex): number {
  const child = childOf(element, name)
  if (!child) return 0
  const own = ticksIn(child)
  if (own !== undefined) return own
  for (const source of index ? [childOf(child, 'Time'), child] : []) {
    const target = source && followed(source, index)
    const found = target && target !== source ? ticksIn(target) : undefined
    if (found !== undefined) return found
  }
  return numberOf(child) ?? 0
}

const farthest = 400

/** The first element of a name in what belongs to another one, also by reference. */
export function findBelow(from: Element, names: string[], index: ObjectIndex): Element | undefined {
  const seen = new Set<Element>()
  const queue = [from]
  while (queue.length > 0 && seen.size < farthest) {
    const element = followed(queue.shift() ?? from, index)
    if (seen.has(element)) continue
    seen.add(element)
    const found = [...element.children].find(
      ({ tagName, textContent }) => names.includes(tagName) && textContent?.trim(),
    )
    if (found) return found
    queue.push(...element.children)
  }
  return undefined
}
