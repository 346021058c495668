import type { AdProgramSpec } from './adProgramSpec'
import type { SpecIssue, SpecValidationResult } from './specIssues'

export type PlatformCompileResult<Payload = unknown> = {
  success: boolean
  payload?: Payload
  warnings: SpecIssue[]
  errors: SpecIssue[]
  /** What of the program reached the payload: "targeting.personas". */
  fieldsMapped: string[]
  /** What the network cannot take, with the reason: "targeting.keywordGroups (not supported on Meta)". */
  fieldsDropped: string[]
}

export type FieldMapping = {
  canonicalField: string
  platformField: string
  required?: true
  transform?: (value: never) => unknown
}

/** Puts a program into the words of one network. */
export type PlatformCompiler<Payload = unknown> = {
  compile: (spec: AdProgramSpec) => PlatformCompileResult<Payload>
  getFieldMappings: () => FieldMapping[]
  validate?: (payload: Payload) => SpecValidationResult
}

/** What the builders of a payload add to. */
export type Findings = Pick<PlatformCompileResult, 'errors' | 'warnings' | 'fieldsMapped' | 'fieldsDropped'>

export const noFindings = (): Findings => ({ errors: [], warnings: [], fieldsMapped: [], fieldsDropped: [] })

/** A payload stands only where nothing is wrong with it. */
export const compiled = <Payload>(payload: Payload, found: Findings): PlatformCompileResult<Payload> => ({
  success: found.errors.length === 0,
  ...(found.errors.length === 0 && { payload }),
  ...found,
})

export const truncateText = (text: string, longest: number): string => text.slice(0, longest).trimEnd()

/** What stands in the address already stays, unless it is named here. */
export function buildUtmUrl(url: string, params: Record<string, string> = {}): string {
  const address = URL.parse(url)
  if (!address) return url
  for (const [name, value] of Object.entries(params)) address.searchParams.set(name, value)
  return address.href
}

/** The texts that may be shown on a network. Whatever is still empty is none. */
export const textsFor = (library: { text: string; platforms: string[] }[], platform: string): string[] =>
  library.filter(({ text, platforms }) => platforms.includes(platform) && text.trim() !== '').map(({ text }) => text)

type Media = NonNullable<AdProgramSpec['creative']['mediaAssets']>

export const mediaFor = ({ creative: { mediaAssets = [] } }: AdProgramSpec, platform: string): Media =>
  mediaAssets.filter(({ platforms }) => platforms.includes(platform))

/** Names the pictures and films that are meant for others. */
export function dropOtherMedia({ creative }: AdProgramSpec, platform: string, name: string, dropped: string[]): void {
  if (creative.mediaAssets?.some(({ platforms }) => !platforms.includes(platform))) {
    dropped.push(`creative.mediaAssets (non-${name} assets)`)
  }
}

/** Networks take one device, or two; all three are everybody. */
export const narrowedDevices = ({ targeting: { devices = [] } }: AdProgramSpec): string[] | undefined =>
  devices.length === 1 || devices.length === 2 ? devices : undefined

export const listsFor = ({ targeting: { audienceLists = [] } }: AdProgramSpec, platform: string): string[] =>
  audienceLists.filter((list) => list.platform === platform).map(({ listId }) => listId)
