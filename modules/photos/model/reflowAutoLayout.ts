/*
 * Recomputes the boxes of groups that have a layout, from the innermost outwards, by handing sizes
 * to the shared layout engine and applying the places it returns. Layers that need no change keep
 * their identity, and `changed` tells the caller whether anything differs.
 */
import type { Box } from '~/shared/drawing/vectors/geometry'
import { type AutoLayout, computeAutoLayout, computeHugSize } from '~/shared/drawing/vectors/layout/autoLayout'
import { resizeLayer } from './layerTree'
import type { LayerAutoLayout, PhotoLayer } from './photoLayer'

/**
 * Stands in for settings that a layer's layout lacks.
 */
export const autoLayoutDefaults: LayerAutoLayout = {
  enabled: true,
  direction: 'horizontal',
  widthMode: 'hug',
  heightMode: 'hug',
  spacing: 24,
  align: 'center',
  paddingLeft: 0,
  paddingRight: 0,
  paddingTop: 0,
  paddingBottom: 0,
}

const alignments = { start: 'MIN', center: 'CENTER', end: 'MAX' }

const engineSettings = ({ direction, spacing, align, ...paddings }: LayerAutoLayout): AutoLayout => ({
  layoutMode: direction === 'horizontal' ? 'HORIZONTAL' : 'VERTICAL',
  itemSpacing: spacing,
  counterAxisAlignItems: alignments[align],
  wrap: 'NO_WRAP',
  paddingLeft: paddings.paddingLeft,
  paddingRight: paddings.paddingRight,
  paddingTop: paddings.paddingTop,
  paddingBottom: paddings.paddingBottom,
})

/**
 * The tolerance keeps rounding noise in fractions from counting as a move.
 */
const differs = (one: Box, other: Box) =>
  (['x', 'y', 'width', 'height'] as const).some((side) => Math.abs(one[side] - other[side]) > 0.01)

/** Lines up what lies in groups with a layout, the innermost first, and lets their boxes follow. */
export function reflowAutoLayout(layer: PhotoLayer): { layer: PhotoLayer; changed: boolean } {
  if (!layer.children) return { layer, changed: false }
  // Children come first because the size of an inner group decides how much room it takes in the
  // outer one.
  const inner = layer.children.map(reflowAutoLayout)
  const isInnerChanged = inner.some(({ changed }) => changed)
  const children = isInnerChanged ? inner.map((child) => child.layer) : layer.children
  const within = isInnerChanged ? { ...layer, children } : layer
  // Without an active layout or members this group stays as it is, but changes further inside must
  // still be passed up.
  if (!layer.autoLayout?.enabled || children.length === 0) return { layer: within, changed: isInnerChanged }
  const settings = { ...autoLayoutDefaults, ...layer.autoLayout, enabled: true }
  const container = {
    autoLayout: engineSettings(settings),
    width: layer.bounds.width,
    height: layer.bounds.height,
    sizeModeX: settings.widthMode === 'hug' ? ('HUG' as const) : ('FIXED' as const),
    sizeModeY: settings.heightMode === 'hug' ? ('HUG' as const) : ('FIXED' as const),
  }
  const sized = children.map(({ id, visible, bounds }) => ({ id, visible, width: bounds.width, height: bounds.height }))
  const hugged = computeHugSize(container, sized)
  // A new size is rounded and is at least 1: a hugged width of 324.6 gives 325. A difference
  // within the tolerance keeps the old value, even a fractional one.
  const sideOf = (side: 'width' | 'height') =>
    Math.abs(hugged[side] - layer.bounds[side]) > 0.01 ? Math.max(1, Math.round(hugged[side])) : layer.bounds[side]
  const bounds = { ...layer.bounds, width: sideOf('width'), height: sideOf('height') }
  // Places are worked out with the final size, which `bounds` puts over the old one in
  // `container`; alignment would otherwise refer to the former box.
  const places = new Map(computeAutoLayout({ ...container, ...bounds }, sized).map((place) => [place.nodeId, place]))
  const placed = children.map((child) => {
    const place = places.get(child.id)
    // A child for which the engine gives no place stays where it is.
    if (!place) return child
    const { x, y, width, height } = place
    // The engine counts from the corner of the group, layers from that of the photo: in a group at
    // x 100, a place of 5 becomes 105.
    const box = { x: bounds.x + x, y: bounds.y + y, width, height }
    return differs(box, child.bounds) ? resizeLayer(child, box) : child
  })
  // Comparing by identity is enough, since untouched children are returned as the same objects.
  const isMoved = differs(bounds, layer.bounds) || placed.some((child, at) => child !== children[at])
  if (!isMoved) return { layer: within, changed: isInnerChanged }
  return { layer: { ...within, bounds, autoLayout: settings, children: placed }, changed: true }
}
