/*
 * Wraps beginning and stopping a run in mutations that share one follow-up: the runs are read
 * again whether the call worked or failed.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { beginOperation } from './beginOperation'
import { operationsQuery, stopOperation } from './operationsData'

/** Begins and stops long runs. */
export function useOperation() {
  const { t } = useTranslation('rollout')
  const queryClient = useQueryClient()
  // The promise is returned, so a mutation stays pending, and its button loading, until the
  // refetch is through.
  const onSettled = () => queryClient.invalidateQueries({ queryKey: operationsQuery.queryKey })
  const begin = useMutation({
    mutationFn: beginOperation,
    meta: { failureTitle: t('runs.notBegun', 'This could not be started') },
    onSettled,
  })
  const stop = useMutation({
    mutationFn: stopOperation,
    meta: { failureTitle: t('runs.notStopped', 'This could not be stopped') },
    onSettled,
  })
  return { begin, stop }
}
