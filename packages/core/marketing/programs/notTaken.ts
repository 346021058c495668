import { emptyPersona, type AdProgramSpec } from './adProgramSpec'
import { compileForNetworks } from './buildAdProgram'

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

/** Which networks take each of these, also before anything of it was said. */
export function takersOf(spec: AdProgramSpec, networks: string[]): Record<TargetingField, string[]> {
  const { geo, personas, keywordGroups, languages, ...others } = spec.targeting
  const whole: AdProgramSpec = {
    ...spec,
    targeting: {
      ...others,
      geo: { included: [...geo.included, { type: 'city', value: '' }] },
      personas: personas.length > 0 ? personas : [emptyPersona('')],
      keywordGroups: keywordGroups?.length ? keywordGroups : [{ keywords: [''] }],
      languages: languages?.length ? languages : ['en'],
      devices: ['mobile'],
    },
  }
  const { results } = compileForNetworks(whole, networks)
  const left = new Map(networks.map((one) => [one, notTaken(whole, one, results[one]?.fieldsMapped ?? [])]))
  const takers = (field: TargetingField) => networks.filter((one) => !left.get(one)?.includes(field))
  return {
    keywordGroups: takers('keywordGroups'),
    personas: takers('personas'),
    cities: takers('cities'),
    languages: takers('languages'),
    devices: takers('devices'),
  }
}
