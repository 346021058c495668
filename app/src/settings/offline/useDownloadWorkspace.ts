import { comma } from '~/packages/core/languages/comma'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { fetchAllTexts } from '~/packages/core/languages/loadLanguage'
import { prewarmWorkspace } from '~/packages/core/offline/prewarmWorkspace'
import type { PrefetchResult } from '~/packages/core/offline/runOfflinePrefetch'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { reasonOf } from '~/shared/notices/reasonOf'
import { useAllFeatures } from '~/shared/nav/featureContext'
import { offlineDataQuery } from './useOfflineData'

/** Downloads the workspace; the line tells how far it is, and afterwards how it went. */
export function useDownloadWorkspace() {
  const { t } = useTranslation('ui-settings')
  const queryClient = useQueryClient()
  const tenantId = useWorkspaceId()
  const { offline: sources, offlineScreens: screens } = useAllFeatures()
  const [line, setLine] = useState('')

  const outcomeOf = ({ completed, skipReason, fetcherResults }: PrefetchResult) => {
    if (!completed) {
      const reason = skipReason ?? t('offline.unknown', 'unknown')
      return t('offline.statusSkipped', 'Skipped: {{reason}}', { reason })
    }
    const failed = fetcherResults.filter(({ ok }) => !ok).map(({ id }) => id)
    if (failed.length === 0) return t('offline.statusWorkspaceDownloaded', 'Workspace downloaded for offline use.')
    return t('offline.statusCompletedWithWarnings', 'Completed with {{count}} warning(s): {{ids}}', {
      count: failed.length,
      ids: failed.join(comma()),
    })
  }
  const download = useMutation({
    mutationFn: () => {
      setLine(t('offline.statusDownloading', 'Downloading…'))
      const onProgress = (done: number, total: number, id: string) =>
        setLine(t('offline.statusDownloadingItem', 'Downloading {{id}} ({{done}}/{{total}})', { id, done, total }))
      const wanted = { sources, screens, fetchLocales: fetchAllTexts, queryClient, tenantId }
      return prewarmWorkspace({ ...wanted, force: true, onProgress })
    },
    onSuccess: (result) => setLine(outcomeOf(result)),
    onError: (error) => setLine(t('offline.statusError', 'Error: {{error}}', { error: reasonOf(error) })),
    onSettled: () => queryClient.invalidateQueries(offlineDataQuery),
    meta: { tellsFailure: true },
  })
  return { download: () => download.mutate(), isDownloading: download.isPending, line }
}
