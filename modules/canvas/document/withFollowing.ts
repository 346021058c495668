/*
 * Plays patches through the settling of the design on the pages as they stand, then compares the
 * page before and after to get patches for whatever else would change. The result is only
 * returned, not written to the store. Where there is nothing to settle or compare, the given
 * patches come back as they were.
 */
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { changeOf } from './canvasAction'
import { type DesignStore, settledPages } from './designStore'
import { fieldChanges } from './diffElements'
import { replacedElements } from '~/shared/drawing/settling/replacedElements'
import { hasFollowers, isFollowed } from '~/shared/drawing/settling/settleChange'

export type Patches = [string, ElementPatch][]

/** Patches with what would follow from them, as long as that removes nothing. The design stays as it is. */
export function withFollowing(store: DesignStore, patches: Patches): Patches {
  // Patches for ids that the store doesn't find take no part in the settling.
  const changed = patches.flatMap(([id, patch]): [CanvasElement, ElementPatch][] => {
    const element = store.find(id)
    return element ? [[element, patch]] : []
  })
  const pages = store.pages.get()
  // Spares the settling where no changed element is followed and the pages hold no followers.
  if (!changed.some(([element]) => isFollowed(element)) && !hasFollowers(pages)) return patches
  // The page is that of the first changed element, found by identity, and all changes are sent
  // under its id. With no changed element there is no page either, and the patches go back as they
  // came.
  const page = pages.find(({ elements }) => elements.some((element) => element === changed[0]?.[0]))
  if (!page) return patches
  const changes = changed.map(([element, patch]) => changeOf(element, patch))
  const settled = settledPages(pages, [{ type: 'BULK_UPDATE_ELEMENT', pageId: page.id, changes }])
  const after = settled.find(({ id }) => id === page.id)
  const replaced = after && replacedElements(page.elements, after.elements)
  // An element that was replaced but shows no differing fields still gets an entry, with an empty
  // patch.
  return replaced?.map(([old, next]) => [old.id, fieldChanges(old, next)?.next ?? {}]) ?? patches
}
