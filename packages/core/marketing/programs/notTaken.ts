import type { AdProgramSpec } from './adProgramSpec'

export const targetingFields = ['keywordGroups', 'personas', 'cities', 'languages', 'devices'] as const
export type TargetingField = (typeof targetingFields)[number]

/** What a program says of its audience and a network cannot take: it says it, and none of it reached the payload. */
export function notTaken({ targeting }: AdProgramSpec, platform: string, fieldsMapped: string[]): TargetingField[] {
  const { geo, personas, keywordGroups = [], languages = [], devices = [] } = targeting
  const said: Record<TargetingField, boolean> = {
    keywordGroups: keywordGroups.length > 0,
    personas: personas.length > 0,
    cities: geo.included.some(({ type }) => type === 'city'),
    languages: languages.length > 0,
    devices: devices.length === 1 || devices.length === 2,
  }
  const isTaken = (field: TargetingField) =>
    field === 'cities' ? platform !== 'tiktok' : fieldsMapped.includes(`targeting.${field}`)
  return targetingFields.filter((field) => said[field] && !isTaken(field))
}
