import { useQuery } from '@tanstack/react-query'
import { useEffect, useRef } from 'react'
import { tellOutcome } from '~/modules/operators/companions/outcomes'
import { isRunning, linesOf } from '~/modules/operators/services/operations/operations'
import { lastOperationQuery, type Operation } from '~/modules/operators/services/operations/operationsData'
import { useOperation } from '~/modules/operators/services/operations/useOperation'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { jsonObject } from '~/packages/db/jsonObject'
import { showToast } from '~/shared/ui/showToast'

const endedRun = (run: Operation) => ({
  ...run,
  // One that fell silent has broken off.
  status: run.status === 'running' ? 'failed' : run.status,
  errors: linesOf(run.errors),
  tables: Number(jsonObject(run.result).tables_updated) || 0,
})

/** The newest run of a kind over an app. Whoever looks at the app is told how one ended, however short it was. */
export function useAppRun(kind: 'cutover' | 'defaults', slug: string) {
  const { t } = useTranslation()
  const { begin } = useOperation()
  const { data: run, dataUpdatedAt } = useQuery(lastOperationQuery(kind, slug))
  // The newest run whose end is known here, once the page has asked for it.
  const ended = useRef<string>(undefined)
  const isGoing = Boolean(run && isRunning(run, dataUpdatedAt))
  useEffect(() => {
    if (run === undefined) return
    const known = ended.current
    ended.current = (isGoing ? known : run?.id) ?? ''
    if (run && !isGoing && known !== undefined && known !== run.id) showToast(tellOutcome(endedRun(run), t))
  }, [run, isGoing, t])
  return {
    run: run ?? undefined,
    isRunning: isGoing || begin.isPending,
    begin: (operation: string, wishes?: object) => begin.mutate({ kind, subject: slug, operation, wishes }),
  }
}
