import { measurePasswordStrength, type Strength } from './measurePasswordStrength'

export type HealthEntry = { itemId: string; password: string; passwordUpdatedAt?: string | null }

export type HealthReport = {
  weak: string[]
  reused: string[]
  old: string[]
  strength: Map<string, Strength>
  /** From 0 to 100: how many of the passwords have none of these faults. */
  score: number
  totalWithPassword: number
}

const longestAge = 365 * 86_400_000

/** The items that have the same password, by it. */
export function groupByPassword(entries: { itemId: string; password: string }[]): Map<string, string[]> {
  const groups = new Map<string, string[]>()
  for (const { itemId, password } of entries) {
    const group = groups.get(password)
    if (group) group.push(itemId)
    else groups.set(password, [itemId])
  }
  return groups
}

export function vaultHealthReport(entries: HealthEntry[], now = new Date()): HealthReport {
  const filled = entries.filter(({ password }) => password)
  const strength = new Map(filled.map(({ itemId, password }) => [itemId, measurePasswordStrength(password)]))
  const weak = filled.flatMap(({ itemId }) => ((strength.get(itemId)?.score ?? 0) <= 1 ? [itemId] : []))
  const reused = [...groupByPassword(filled).values()].filter((group) => group.length > 1).flat()
  const isOld = (since: string | null | undefined) => since && now.getTime() - Date.parse(since) > longestAge
  const old = filled.flatMap(({ itemId, passwordUpdatedAt }) => (isOld(passwordUpdatedAt) ? [itemId] : []))
  const faulty = new Set([...weak, ...reused, ...old]).size
  const score = filled.length === 0 ? 100 : Math.round(100 * (1 - faulty / filled.length))
  return { weak, reused, old, strength, score, totalWithPassword: filled.length }
}
