import { useQuery } from '@tanstack/react-query'
import { useEffect, useRef } from 'react'
import { tellOutcome } from '~/modules/operators/companions/outcomes'
import { isRunning } from '~/modules/operators/services/operations/operations'
import { lastOperationQuery, type Operation } from '~/modules/operators/services/operations/operationsData'
import { useOperation } from '~/modules/operators/services/operations/useOperation'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { jsonObject } from '~/packages/db/jsonObject'
import { showToast } from '~/shared/ui/showToast'

export const linesOf = (value: unknown): string[] => (Array.isArray(value) ? value.map(String) : [])

const endedRun = (run: Operation) => ({
  ...run,
  errors: linesOf(run.errors),
  tables: Number(jsonObject(run.result).tables_updated) || 0,
})

/** The newest run of a kind over an app. Whoever saw it go on is told how it ended. */
export function useAppRun(kind: 'cutover' | 'defaults', slug: string) {
  const { t } = useTranslation()
  const { begin } = useOperation()
  const { data: run, dataUpdatedAt } = useQuery(lastOperationQuery(kind, slug))
  const seen = useRef<string>(undefined)
  const isGoing = Boolean(run && isRunning(run, dataUpdatedAt))
  useEffect(() => {
    if (!run) return
    if (isGoing) seen.current = run.id
    else if (seen.current === run.id) {
      seen.current = undefined
      showToast(tellOutcome(endedRun(run), t))
    }
  }, [run, isGoing, t])
  return {
    run: run ?? undefined,
    isRunning: isGoing || begin.isPending,
    begin: (operation: string, wishes?: object) => begin.mutate({ kind, subject: slug, operation, wishes }),
  }
}
