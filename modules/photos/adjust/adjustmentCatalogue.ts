/*
 * Sorts the adjustment kinds into three labelled groups, gives each its icon and its name from
 * adjustmentNames, and offers the same entries as one flat list.
 */
import {
  Aperture,
  Blend,
  ChartNoAxesColumn,
  CircleDotDashed,
  Contrast,
  Droplet,
  Filter,
  Layers2,
  type LucideIcon,
  Palette,
  Pipette,
  Rainbow,
  Scale,
  Spline,
  SquareSplitHorizontal,
  SunMedium,
  SwatchBook,
} from 'lucide-react'
import type { AdjustmentKind } from '~/modules/photos/model/adjustments'
import { text, type Text } from '~/packages/core/text'
import { adjustmentNames } from './adjustmentNames'

export type AdjustmentEntry = { type: AdjustmentKind; label: Text; icon: LucideIcon }

/**
 * Looks the label up by kind, so a name is changed in adjustmentNames alone. The compiler does not
 * check that a kind is listed in a group below: a new one has to be added by hand.
 */
const entry = (type: AdjustmentKind, icon: LucideIcon): AdjustmentEntry => ({
  type,
  label: adjustmentNames[type],
  icon,
})

/** All kinds by what they are for. */
export const adjustmentGroups: { label: Text; entries: AdjustmentEntry[] }[] = [
  {
    label: text('photos:adjust.light', 'Light'),
    entries: [
      entry('brightness-contrast', SunMedium),
      entry('levels', ChartNoAxesColumn),
      entry('curves', Spline),
      entry('exposure', Aperture),
    ],
  },
  {
    label: text('photos:adjust.color', 'Color'),
    entries: [
      entry('vibrance', Droplet),
      entry('hue-saturation', Rainbow),
      entry('color-balance', Scale),
      entry('black-white', Contrast),
      entry('photo-filter', Filter),
      entry('channel-mixer', Layers2),
      entry('selective-color', Pipette),
    ],
  },
  {
    label: text('photos:adjust.effect', 'Effect'),
    entries: [
      entry('color-lookup', SwatchBook),
      entry('invert', CircleDotDashed),
      entry('posterize', Palette),
      entry('threshold', SquareSplitHorizontal),
      entry('gradient-map', Blend),
    ],
  },
]

/**
 * Follows the order of the groups, from brightness and contrast to the gradient map, and shares
 * their entry objects.
 */
export const adjustmentEntries = adjustmentGroups.flatMap(({ entries }) => entries)
