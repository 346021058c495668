import { type BrandColor, brandColorsOf, type BrandFont, brandFontsOf } from '~/packages/core/brand/brandKitEdits'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'

/** The class of the rows in which people keep kits of their own. */
export const personalKitClass = 'brand_kit'

export type PersonalPalette = { id: string; name: string; colors: BrandColor[] }

export type PersonalKitData = {
  name: string
  description: string
  colors: { colors: BrandColor[]; palettes: PersonalPalette[] }
  fonts: BrandFont[]
}

export const emptyPersonalKit: PersonalKitData = {
  name: '',
  description: '',
  colors: { colors: [], palettes: [] },
  fonts: [],
}

/** What somebody keeps of colours and typefaces. Colours that lie in no palette are one together. */
export function personalKitOf({ name, data }: { name: string; data: Json }, usual: string): PersonalKitData {
  const { description, colors: kept, fonts } = jsonObject(data)
  const { colors: stored, palettes: lists } = jsonObject(kept)
  const colors = brandColorsOf(Array.isArray(stored) ? stored : [])
  const palettes = (Array.isArray(lists) ? lists : []).map((one, place) => {
    const { id, name: title, colors: own } = jsonObject(one)
    return {
      id: jsonText(id) || `palette-${place + 1}`,
      name: jsonText(title),
      colors: brandColorsOf(Array.isArray(own) ? own : []),
    }
  })
  const all = { id: 'my-colors', name: usual, colors }
  return {
    name,
    description: jsonText(description),
    colors: { colors, palettes: palettes.length === 0 && colors.length > 0 ? [all] : palettes },
    fonts: brandFontsOf(Array.isArray(fonts) ? fonts : []),
  }
}

export type ColorGroup = { id: string; name: string; colors: string[] }

/** The plain colours of a kit, palette by palette. */
export function colorGroupsOf({ colors: { colors, palettes } }: PersonalKitData, usual: string): ColorGroup[] {
  const plain = (list: BrandColor[]) => list.flatMap(({ type, hex }) => (type === 'solid' && hex ? hex : []))
  const groups = palettes.length > 0 ? palettes : [{ id: 'my-colors', name: usual, colors }]
  return groups
    .map((group) => ({ id: group.id, name: group.name, colors: plain(group.colors) }))
    .filter((group) => group.colors.length > 0)
}
