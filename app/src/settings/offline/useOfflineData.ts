import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import {
  clearAllOfflineData,
  getOfflineStatus,
  getTenantOfflineSummary,
  listOfflineTenants,
  purgeTenantOfflineData,
} from '~/packages/core/offline/offlineStatus'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { onQueueChange } from '~/packages/core/offline/queueChanges'
import { queuedUploads } from '~/packages/core/offline/uploadQueue'
import { queuedWrites } from '~/packages/core/offline/writeQueue'

async function readOfflineData() {
  const [status, writes, uploads, tenants] = await Promise.all([
    getOfflineStatus(),
    queuedWrites(),
    queuedUploads(),
    listOfflineTenants().then((ids) => Promise.all(ids.map(getTenantOfflineSummary))),
  ])
  return { status, writes, uploads, tenants }
}

/** What the browser holds; reading it needs no connection. */
export const offlineDataQuery = queryOptions({
  queryKey: ['offline-data'],
  queryFn: readOfflineData,
  networkMode: 'always',
  staleTime: 0,
})

export function useOfflineData() {
  const queryClient = useQueryClient()
  const data = useQuery(offlineDataQuery)
  useEffect(() => {
    const read = () => void queryClient.invalidateQueries(offlineDataQuery)
    const stops = [onQueueChange(read), onlineMonitor.subscribe(read)]
    return () => stops.forEach((stop) => stop())
  }, [queryClient])
  return data
}

/** Both ways to clear read the figures again, also after a failure. */
export function useClearOfflineData() {
  const queryClient = useQueryClient()
  const onSettled = () => queryClient.invalidateQueries(offlineDataQuery)
  const meta = { tellsFailure: true }
  const clearAll = useMutation({
    mutationFn: clearAllOfflineData,
    onSuccess: () => queryClient.resetQueries(),
    onSettled,
    meta,
  })
  const clearWorkspace = useMutation({ mutationFn: purgeTenantOfflineData, onSettled, meta })
  return { clearAll, clearWorkspace, isBusy: clearAll.isPending || clearWorkspace.isPending }
}
