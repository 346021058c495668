import type { Json } from '~/packages/db/database.types'
import type { RuleName } from './qualityRules'

export type IssueType = 'duplicate' | 'missing_data' | 'potential_link'
export type Severity = 'high' | 'medium' | 'low'
export type CustomerKind = 'contact' | 'company' | 'deal'

/** Something that is wrong with a record. One that can be mended by itself brings the new values, and the old ones beside them. */
export type DataQualityIssue = {
  id: string
  type: IssueType
  severity: Severity
  entity_type: CustomerKind
  entity_id: string
  /** How people call the record. */
  name: string
  rule: RuleName
  title: string
  suggested_action: string
  confidence: number
  auto_fixable: boolean
  fix_data?: Record<string, Json>
  previous_data?: Record<string, Json>
  /** In words, where the new value is a link. */
  linked_name?: string
}

export type DataQualitySummary = {
  high: number
  medium: number
  low: number
  duplicates: number
  missingData: number
  potentialLinks: number
  autoFixable: number
  recordsScanned: number
}

export type DuplicateGroup = {
  id: string
  type: 'company'
  matchReason: string
  items: { id: string; name: string; domain?: string; createdAt: string }[]
}

export type DataQualityResult = {
  qualityScore: number
  totalIssues: number
  summary: DataQualitySummary
  issues: DataQualityIssue[]
  duplicates: DuplicateGroup[]
}

/** Counts what is left to mend, and how good the data is by that: a serious fault weighs as much as three small ones. */
export function weighIssues(
  issues: DataQualityIssue[],
  recordsScanned: number,
): Pick<DataQualityResult, 'qualityScore' | 'totalIssues' | 'summary'> {
  const count = (test: (issue: DataQualityIssue) => boolean) => issues.filter(test).length
  const [high, medium, low] = (['high', 'medium', 'low'] as const).map((one) =>
    count(({ severity }) => severity === one),
  )
  const summary = {
    high: high!,
    medium: medium!,
    low: low!,
    duplicates: count(({ type }) => type === 'duplicate'),
    missingData: count(({ type }) => type === 'missing_data'),
    potentialLinks: count(({ type }) => type === 'potential_link'),
    autoFixable: count(({ auto_fixable }) => auto_fixable),
    recordsScanned,
  }
  const base = recordsScanned || Math.max(issues.length, 1)
  const penalty = Math.min(3 * summary.high + 2 * summary.medium + summary.low, base)
  return { qualityScore: Math.round(((base - penalty) / base) * 100), totalIssues: issues.length, summary }
}
