import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { fitChangedTexts } from '~/shared/drawing/settling/fitChangedTexts'
import type { DesignStore } from './designStore'
import type { Patches } from './withFollowing'

/** The box of a text and its letters: what follows from its words. */
const following = ['width', 'height', 'fontSize', 'fittedSize', 'richText', 'content'] as const

/** Of some fields those that have another value in a later form of an element. */
export const changedAmong = (
  fields: readonly (keyof ElementPatch)[],
  before: CanvasElement,
  after: CanvasElement,
): ElementPatch =>
  Object.fromEntries(fields.flatMap((field) => (before[field] === after[field] ? [] : [[field, after[field]]])))

/** Patches of elements on a page, with what their new words need to fit there. The design stays as it is. */
export function fittedPatches(store: DesignStore, pageId: string, patches: Patches): Patches {
  const page = store.page(pageId)
  if (!page) return patches
  const patchOf = new Map(patches)
  const elements = page.elements.map((element) => {
    const patch = patchOf.get(element.id)
    return patch ? { ...element, ...patch } : element
  })
  const [fitted] = fitChangedTexts([page], [{ ...page, elements }], { keepsWidth: true }).pages
  const asked = new Map(elements.map((element) => [element.id, element]))
  const found = new Map(fitted?.elements.map((element) => [element.id, element]))
  return patches.map(([id, patch]) => {
    const [before, after] = [asked.get(id), found.get(id)]
    if (!before || !after || before.type !== 'text') return [id, patch]
    // One that is as wide as its words stays at the side by which it is aligned.
    const fields = before.width === after.width ? following : ([...following, 'x'] as const)
    return [id, { ...patch, ...changedAmong(fields, before, after) }]
  })
}
