import type { CanvasElement } from '~/shared/drawing/page/element'

type Replaced = [before: CanvasElement, after: CanvasElement][]

const known = new WeakMap<CanvasElement[], { before: CanvasElement[]; replaced?: Replaced }>()

function compare(before: CanvasElement[], after: CanvasElement[]): Replaced | undefined {
  if (before.length !== after.length) return undefined
  const replaced: Replaced = []
  for (let place = 0; place < after.length; place += 1) {
    const [old, next] = [before[place], after[place]]
    if (old === next || !old || !next) continue
    if (old.id !== next.id || old.parentId !== next.parentId) return undefined
    replaced.push([old, next])
  }
  return replaced
}

/**
 * The elements that changed between two lists of the same ones in the same order; nothing where the lists differ in more.
 * Most changes are of this kind, and what follows from them need not look at the whole page.
 */
export function replacedElements(before: CanvasElement[], after: CanvasElement[]): Replaced | undefined {
  const kept = known.get(after)
  if (kept?.before === before) return kept.replaced
  const replaced = compare(before, after)
  known.set(after, { before, replaced })
  return replaced
}
