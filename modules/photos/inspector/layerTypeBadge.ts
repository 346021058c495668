/*
 * Chooses the badge of a layer: a label, an icon and a colour tone. The layer's type is tested
 * first, and flags or sources are looked at only for types that no earlier test has caught. The
 * first match wins, so the order of the tests is part of the result.
 */
import {
  Circle,
  FileImage,
  Folder,
  Image,
  type LucideIcon,
  Package,
  PenTool,
  Shapes,
  SlidersHorizontal,
  Spline,
  SquareDashed,
  Type,
} from 'lucide-react'
import { isAdjustmentKind } from '~/modules/photos/model/adjustments'
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { text, type Text } from '~/packages/core/text'
import type { Tone } from '~/shared/ui/tones'
import { adjustmentNames } from '~/modules/photos/adjust/adjustmentNames'

export type TypeBadge = { label: Text; icon: LucideIcon; tone: Tone }

/**
 * Allowing undefined makes the type checker ask for a fallback when a kind has no name here.
 */
const shapes: Record<string, Text | undefined> = {
  rectangle: text('photos:shape.rectangle', 'Rectangle'),
  ellipse: text('photos:shape.ellipse', 'Ellipse'),
  line: text('photos:shape.line', 'Line'),
  polygon: text('photos:shape.polygon', 'Polygon'),
  star: text('photos:shape.star', 'Star'),
}

/** What kind of layer it is, in a word. */
export function layerTypeBadge({ type, adjustmentType, shapeData, ...layer }: PhotoLayer): TypeBadge {
  if (type === 'text') return { label: text('photos:badge.text', 'Text'), icon: Type, tone: 'green' }
  if (type === 'group') return { label: text('photos:badge.group', 'Group'), icon: Folder, tone: 'blue' }
  // A known adjustment kind shows its own name, and others share the general label. The check also
  // narrows the type for the lookup.
  if (type === 'adjustment-layer')
    return {
      label: isAdjustmentKind(adjustmentType)
        ? adjustmentNames[adjustmentType]
        : text('photos:badge.adjustment', 'Adjustment'),
      icon: SlidersHorizontal,
      tone: 'amber',
    }
  if (type === 'smart-object')
    return { label: text('photos:badge.smartObject', 'Smart Object'), icon: Package, tone: 'purple' }
  if (type === 'path') return { label: text('photos:badge.path', 'Path'), icon: PenTool, tone: 'pink' }
  if (type === 'shape') {
    // A missing or unknown kind ends up with the plain Shape label, and only the ellipse has an
    // icon of its own.
    const kind = shapeData?.kind ?? ''
    const label = shapes[kind] ?? text('photos:badge.shape', 'Shape')
    return { label, icon: kind === 'ellipse' ? Circle : Shapes, tone: 'purple' }
  }
  // Tested before the SVG case, so a mask frame that also has an svgSource is still called a mask
  // frame.
  if (layer.isMaskFrame)
    return { label: text('photos:badge.maskFrame', 'Mask Frame'), icon: SquareDashed, tone: 'teal' }
  if (layer.isSvgGroup || layer.svgSource)
    return { label: text('photos:badge.svg', 'SVG Vector'), icon: Spline, tone: 'orange' }
  // Whatever is left counts as an image, with a different icon while it has no src.
  return { label: text('photos:badge.image', 'Image'), icon: layer.src ? Image : FileImage, tone: 'blue' }
}
