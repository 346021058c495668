import type { Json } from '~/packages/db/database.types'
import { useChangeText, useFieldWords } from '~/shared/records/timeline/useChangeText'
import { auditSummary } from './auditSummary'

/** What a line of the log is about, with fields and values as people read them. */
export function useAuditSummary() {
  const change = useChangeText({})
  const { nameOf, valueOf } = useFieldWords()
  const fact = (field: string, value: Json) => [nameOf(field), valueOf(field, value)].filter(Boolean).join(': ')
  return (details: Json | undefined): string => auditSummary(details, { change, fact })
}
