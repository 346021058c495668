/*
 * Works out what the layers become after an editing step, without applying it: a command returns a
 * `LayerChange` with a label, the new layers and, where it matters, a new choice. Commands that
 * alter existing layers first drop the locked ones from the ids, then build a new tree, and nearly
 * all pass it through `settleGroups` so that group boxes match their members again. In a list the
 * first layer is the topmost, so "above" means earlier.
 */
import {
  boxAround,
  changeLayers,
  clippedTo,
  duplicateLayerTree,
  findLayer,
  isLocked,
  moveLayer,
  outermost,
  pathTo,
  replaceLayers,
  resizeLayer,
} from '~/modules/photos/model/layerTree'
import { newLayer, type LayerAutoLayout, type PhotoContent, type PhotoLayer } from '~/modules/photos/model/photoLayer'
import { autoLayoutDefaults, reflowAutoLayout } from '~/modules/photos/model/reflowAutoLayout'
import { type Text, text } from '~/packages/core/text'
import type { Box } from '~/shared/drawing/vectors/geometry'

type Ids = ReadonlySet<string>

/** What a command gives back: the words for its step, the layers to be, and which of them are chosen from then on. */
export type LayerChange = Partial<PhotoContent> & { label: Text; layers: PhotoLayer[]; chosen?: Ids }

/** Layers that may be changed: those that are locked stay as they are. */
const free = (layers: PhotoLayer[], ids: Ids): Ids => new Set([...ids].filter((id) => !isLocked(layers, id)))

/** Groups that line up their members do so after each change, and other groups fit what lies in them. */
export function settleGroups(layers: PhotoLayer[]): PhotoLayer[] {
  // Works from the inside out, so an outer group is measured around the final boxes of the inner
  // ones. Where nothing differs the same object is returned, which lets the comparisons by
  // identity below and in callers see that nothing changed.
  const fit = (layer: PhotoLayer): PhotoLayer => {
    if (!layer.children) return layer
    const inner = layer.children.map(fit)
    const children = inner.every((child, at) => child === layer.children?.[at]) ? layer.children : inner
    const within = children === layer.children ? layer : { ...layer, children }
    // A group that lines up its members keeps the box it has here, and an empty one has nothing to
    // measure.
    if (layer.type !== 'group' || layer.autoLayout?.enabled || children.length === 0) return within
    const bounds = boxAround(children.map((child) => child.bounds))
    const isSame = (['x', 'y', 'width', 'height'] as const).every((side) => bounds[side] === within.bounds[side])
    return isSame ? within : { ...within, bounds }
  }
  // Lining up comes first, because the boxes are then fitted around where the members ended up.
  const settled = layers.map((layer) => fit(reflowAutoLayout(layer).layer))
  return settled.every((layer, at) => layer === layers[at]) ? layers : settled
}

export const changeChosen = (
  { layers }: PhotoContent,
  ids: Ids,
  label: Text,
  change: (layer: PhotoLayer) => PhotoLayer,
): LayerChange => ({ label, layers: settleGroups(changeLayers(layers, free(layers, ids), change)) })

export const moveBy = ({ layers }: PhotoContent, ids: Ids, dx: number, dy: number): LayerChange => {
  // A member goes along with its group; if both were moved on their own, it would shift twice.
  const moved = new Set(outermost(layers, free(layers, ids)).map(({ id }) => id))
  return {
    label: text('photos:step.move', 'Move'),
    layers: settleGroups(changeLayers(layers, moved, (layer) => moveLayer(layer, dx, dy))),
  }
}

export const resizeTo = (content: PhotoContent, id: string, box: Box): LayerChange =>
  changeChosen(content, new Set([id]), text('photos:step.resize', 'Resize'), (layer) => resizeLayer(layer, box))

/** Above the chosen layer and those that are clipped to it, or on top of all. */
export function addLayers({ layers }: PhotoContent, added: PhotoLayer[], above?: string): LayerChange {
  const label = text('photos:step.add', 'Add layer')
  const chosen = new Set(added.map(({ id }) => id))
  // If layers are clipped to the chosen one, the first of them is the target, so that the new
  // layers don't come between them and what they are clipped to.
  const target = above ? (clippedTo(layers, above)[0] ?? findLayer(layers, above)) : undefined
  // Without a target, or with a locked one, the new layers go on top of everything, outside all
  // groups.
  if (!target || isLocked(layers, target.id)) return { label, chosen, layers: [...added, ...layers] }
  const next = replaceLayers(layers, (layer) => (layer === target ? [...added, layer] : layer))
  return { label, chosen, layers: settleGroups(next) }
}

export function removeLayers({ layers }: PhotoContent, ids: Ids): LayerChange {
  const gone = free(layers, ids)
  // An empty list in place of a layer takes it out.
  const next = replaceLayers(layers, (layer) => (gone.has(layer.id) ? [] : layer))
  return { label: text('photos:step.remove', 'Delete layer'), layers: settleGroups(next), chosen: new Set() }
}

/** Copies lie on the layers that they were made from, a little aside. */
export function duplicate({ layers }: PhotoContent, ids: Ids, nameOf: (name: string) => string, by = 0): LayerChange {
  // Filled by the callback below, since the ids of the copies are known only once they are made.
  const chosen = new Set<string>()
  const copied = new Set(outermost(layers, ids).map(({ id }) => id))
  const next = replaceLayers(layers, (layer) => {
    if (!copied.has(layer.id)) return layer
    const copy = duplicateLayerTree(layer, by, by, nameOf(layer.name)).layer
    chosen.add(copy.id)
    // Coming first puts the copy above its original. Locked layers can be copied too, as the ids
    // don't pass through `free`, but the copy is unlocked.
    return [{ ...copy, locked: undefined }, layer]
  })
  return { label: text('photos:step.duplicate', 'Duplicate layer'), layers: settleGroups(next), chosen }
}

/** The group takes the place of its topmost member. */
export function group({ layers }: PhotoContent, ids: Ids, name: string): LayerChange {
  const label = text('photos:step.group', 'Group')
  const members = outermost(layers, free(layers, ids))
  const [first] = members
  if (!first) return { label, layers }
  const made = newLayer(name, boxAround(members.map(({ bounds }) => bounds)), { type: 'group', children: members })
  // The first member gives way to the group and the others leave their places: A, B, C with A and
  // C chosen becomes the group of A and C, then B.
  const next = replaceLayers(layers, (layer) => (layer === first ? made : members.includes(layer) ? [] : layer))
  return { label, layers: settleGroups(next), chosen: new Set([made.id]) }
}

export function ungroup({ layers }: PhotoContent, ids: Ids): LayerChange {
  const opened = free(layers, ids)
  const chosen = new Set<string>()
  const next = replaceLayers(layers, (layer) => {
    if (!opened.has(layer.id) || !layer.children) return layer
    // The members are chosen from then on, and take the group's place in their old order.
    for (const { id } of layer.children) chosen.add(id)
    return layer.children
  })
  return { label: text('photos:step.ungroup', 'Ungroup'), layers: next, chosen }
}

export type DropPlace = { id: string; place: 'above' | 'below' | 'into' }

/** Puts layers elsewhere in the order; null where they can't go, as a group into itself. */
export function reorder({ layers }: PhotoContent, ids: Ids, { id, place }: DropPlace): LayerChange | null {
  const moved = outermost(layers, free(layers, ids))
  const around = pathTo(layers, id)
  // The path ends with the target itself, so this also refuses to drop a layer onto itself.
  if (moved.length === 0 || around.some((layer) => moved.includes(layer))) return null
  // What is in a locked group stays as it is.
  if (around.slice(0, place === 'into' ? undefined : -1).some(({ locked }) => locked)) return null
  const without = replaceLayers(layers, (layer) => (moved.includes(layer) ? [] : layer))
  // A second pass, after the moved layers have left their old places. The target is looked up by
  // id, because the first pass may have replaced its object.
  const next = replaceLayers(without, (layer) => {
    if (layer.id !== id) return layer
    if (place === 'into') return { ...layer, children: [...moved, ...(layer.children ?? [])] }
    return place === 'above' ? [...moved, layer] : [layer, ...moved]
  })
  return { label: text('photos:step.reorder', 'Reorder layers'), layers: settleGroups(next) }
}

/** One step up or down among its neighbours, or all the way. */
export function arrange({ layers }: PhotoContent, ids: Ids, step: 1 | -1 | 'top' | 'bottom'): LayerChange {
  const moved = free(layers, ids)
  // Sorts each list by itself, so a layer never leaves its group.
  const sort = (list: PhotoLayer[]): PhotoLayer[] => {
    const isMoved = ({ id }: PhotoLayer) => moved.has(id)
    const inner = list.map((layer) => {
      const children = layer.children && sort(layer.children)
      return children === layer.children ? layer : { ...layer, children }
    })
    const same = inner.every((layer, at) => layer === list[at]) ? list : inner
    if (!same.some(isMoved)) return same
    const others = same.filter((layer) => !isMoved(layer))
    if (step === 'top') return [...same.filter(isMoved), ...others]
    if (step === 'bottom') return [...others, ...same.filter(isMoved)]
    const next = [...same]
    // The walk begins at the end towards which layers move, so chosen neighbours advance together.
    // With B and C chosen in A, B, C, one step up swaps B with A and then C with A, which gives B,
    // C, A.
    const places = step === 1 ? next.keys() : [...next.keys()].toReversed()
    for (const at of places) {
      const [layer, beside] = [next[at], next[at - step]]
      // A layer at the edge has nothing beside it and stays, and chosen layers don't swap with
      // each other.
      if (!layer || !beside || !isMoved(layer) || isMoved(beside)) continue
      next[at - step] = layer
      next[at] = beside
    }
    return next
  }
  return { label: text('photos:step.reorder', 'Reorder layers'), layers: settleGroups(sort(layers)) }
}

/** Lets a group line up its members, in the order in which they lie there. */
export function lineUp(content: PhotoContent, id: string, settings: Partial<LayerAutoLayout> | null): LayerChange {
  const label = text('photos:step.lineUp', 'Line up')
  return changeChosen(content, new Set([id]), label, (layer) => {
    if (!settings) return { ...layer, autoLayout: undefined }
    // Later entries win: defaults, then what the group had, then the new settings. Only null
    // settings switch lining up off.
    const autoLayout = { ...autoLayoutDefaults, ...layer.autoLayout, ...settings, enabled: true }
    const side = autoLayout.direction === 'horizontal' ? 'x' : 'y'
    const isNew = !layer.autoLayout?.enabled
    // Members are sorted by position only when lining up is switched on; after that their order in
    // the list counts, so reordering them isn't undone.
    const children = isNew
      ? layer.children?.toSorted((one, other) => one.bounds[side] - other.bounds[side])
      : layer.children
    return { ...layer, autoLayout, children }
  })
}
