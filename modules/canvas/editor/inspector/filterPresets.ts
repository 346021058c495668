import type { ImageFilters } from '~/shared/drawing/page/pictureFields'
import { type Text, text } from '~/packages/core/text'

/** A picture as it is. */
export const usualFilters: ImageFilters = {
  enabled: true,
  blur: 0,
  brightness: 100,
  contrast: 100,
  grayscale: 0,
  hueRotate: 0,
  invert: 0,
  saturate: 100,
  sepia: 0,
  opacity: 100,
}

export type FilterPreset = { name: Text; filters: ImageFilters }

export const filterPresets: FilterPreset[] = [
  { name: text('editor:filterPresetsPanel.original', 'Plain'), filters: {} },
  { name: text('editor:filterPresetsPanel.vivid', 'Vivid'), filters: { saturate: 140, contrast: 110 } },
  { name: text('editor:filterPresetsPanel.soft', 'Soft'), filters: { contrast: 88, brightness: 106, saturate: 90 } },
  { name: text('editor:filterPresetsPanel.warm', 'Warm'), filters: { sepia: 25, saturate: 120, hueRotate: -8 } },
  { name: text('editor:filterPresetsPanel.cool', 'Cool'), filters: { hueRotate: 12, saturate: 90, brightness: 103 } },
  { name: text('editor:filterPresetsPanel.faded', 'Faded'), filters: { contrast: 80, brightness: 110, saturate: 70 } },
  { name: text('editor:filterPresetsPanel.deep', 'Deep'), filters: { contrast: 125, brightness: 92 } },
  { name: text('editor:filterPresetsPanel.sepia', 'Sepia'), filters: { sepia: 80, contrast: 95 } },
  { name: text('editor:filterPresetsPanel.grey', 'Gray'), filters: { grayscale: 100 } },
  { name: text('editor:filterPresetsPanel.noir', 'Noir'), filters: { grayscale: 100, contrast: 140, brightness: 95 } },
]

export const withPreset = ({ filters }: FilterPreset): ImageFilters => ({ ...usualFilters, ...filters })

export function isPresetOn(now: ImageFilters | undefined, preset: FilterPreset): boolean {
  const [shown, wanted] = [{ ...usualFilters, ...now }, withPreset(preset)]
  const isPlain = !now?.enabled && Object.keys(preset.filters).length === 0
  return (
    isPlain ||
    (!!now?.enabled && Object.entries(wanted).every(([field, value]) => shown[field as keyof ImageFilters] === value))
  )
}

/** A long name does not fit below its preview. */
export const shortName = (name: string): string => (name.length > 6 ? `${name.slice(0, 5)}…` : name)
