import { localText, readJson } from '~/packages/db/textStore'

/** What of a brand a person leaves out when they apply it: all that is new in a kit comes along. */
export type BrandAssetSelection = {
  logoIds: string[]
  imageIds: string[]
  colorIds: string[]
  fontIds: string[]
  colorRoleAssignments: { [color: string]: string }
}

const keyOf = (brand: string) => `zorvex:brand-selection:${brand}`
const idsIn = (value: unknown): string[] =>
  Array.isArray(value) ? value.filter((id): id is string => typeof id === 'string') : []

export function loadBrandAssetSelection(brand?: string): BrandAssetSelection {
  const stored = readJson<Partial<BrandAssetSelection>>(brand ? localText.get(keyOf(brand)) : null)
  const { logoIds, imageIds, colorIds, fontIds, colorRoleAssignments: roles } = stored ?? {}
  return {
    logoIds: idsIn(logoIds),
    imageIds: idsIn(imageIds),
    colorIds: idsIn(colorIds),
    fontIds: idsIn(fontIds),
    colorRoleAssignments: typeof roles === 'object' && roles !== null && !Array.isArray(roles) ? { ...roles } : {},
  }
}

export const keepBrandAssetSelection = (brand: string, selection: BrandAssetSelection) =>
  localText.set(keyOf(brand), JSON.stringify(selection))
