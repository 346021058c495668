import { text, type Text } from '~/packages/core/text'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'

export const checkProviders: Record<string, Text> = {
  agency: text('recruitment:check.agency', 'Screening agency'),
  authorities: text('recruitment:check.authorities', 'Police or authorities'),
  own: text('recruitment:check.own', 'Our own HR'),
}

const identity = text('recruitment:checked.identity', 'Identity')
const rightToWork = text('recruitment:checked.rightToWork', 'Right to work')
const education = text('recruitment:checked.education', 'Education')
const formerJobs = text('recruitment:checked.formerJobs', 'Former jobs')
const police = text('recruitment:checked.police', 'Police certificate')
type Package = { name: Text; parts: Record<string, Text> }
export const checkPackages: Record<string, Package> = {
  identity: {
    name: text('recruitment:check.identity', 'Identity and right to work'),
    parts: { identity, rightToWork },
  },
  standard: {
    name: text('recruitment:check.standard', 'Identity, education and former jobs'),
    parts: { identity, education, formerJobs },
  },
  full: {
    name: text('recruitment:check.full', 'All of it, with a police certificate'),
    parts: { identity, rightToWork, education, formerJobs, police },
  },
}

export type BackgroundCheck = {
  provider: string
  package: string
  /** "pending", "in_progress" or "completed". */
  status: string
  /** From 0 to 100. */
  progress: number
  initiated_at: string
  /** The parts of the package that are through. */
  done: string[]
}

/** What is known of a candidate's background check, which their `metadata` holds. */
export function backgroundCheckOf({ metadata }: { metadata: Json }): BackgroundCheck | undefined {
  const check = jsonObject(jsonObject(metadata).background_check)
  if (!check.id) return undefined
  return {
    provider: jsonText(check.provider),
    package: jsonText(check.package),
    status: jsonText(check.status),
    progress: Number(check.progress) || 0,
    initiated_at: jsonText(check.initiated_at),
    done: Array.isArray(check.done) ? check.done.map(jsonText) : [],
  }
}

/** The metadata of a candidate once a part of their check is through, or is not after all. All else in it stays. */
export function tickPart(metadata: Json, part: string, isDone: boolean): Json {
  const known = jsonObject(metadata)
  const check = backgroundCheckOf({ metadata })
  const parts = Object.keys(checkPackages[check?.package ?? '']?.parts ?? {})
  const done = parts.filter((one) => (one === part ? isDone : check?.done.includes(one)))
  const progress = Math.round((done.length / Math.max(1, parts.length)) * 100)
  const status = progress === 100 ? 'completed' : progress > 0 ? 'in_progress' : 'pending'
  return { ...known, background_check: { ...jsonObject(known.background_check), done, progress, status } }
}
