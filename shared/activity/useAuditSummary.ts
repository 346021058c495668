import { comma } from '~/packages/core/languages/comma'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { appDisplayName } from '~/shared/apps/appDisplayName'
import { useAppWords } from '~/shared/apps/useAppWords'
import { useChangeText, useFieldWords } from '~/shared/records/timeline/useChangeText'
import { auditSummary } from './auditSummary'

/** What a line of the log is about, with fields and values as people read them. */
export function useAuditSummary() {
  const change = useChangeText({})
  const { nameOf, valueOf } = useFieldWords()
  const fact = (field: string, value: Json) => [nameOf(field), valueOf(field, value)].filter(Boolean).join(': ')
  const wordsOf = useAppWords()
  return (details: Json | undefined): string => {
    const { app_id, app_ids, enabled = null } = jsonObject(details)
    const apps = (Array.isArray(app_ids) ? app_ids : [app_id]).filter((id) => typeof id === 'string')
    if (apps.length === 0) return auditSummary(details, { change, fact })
    const names = apps.map((id) => wordsOf({ id, name: appDisplayName(id), description: null }).name)
    return [...names, ...(enabled === null ? [] : [fact('enabled', enabled)])].join(comma())
  }
}
