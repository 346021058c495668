import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useSyncExternalStore } from 'react'
import { fileQueries } from '~/modules/files/services/useFileChanges'
import { folderQueries } from '~/modules/files/services/foldersData'
import { uploads } from '~/modules/files/services/upload/uploads'
import { useUserId } from '~/packages/core/identity/useUserId'
import type { PartProps } from '~/shared/nav/feature'
import { UploadCard } from './UploadCard'

const step = 3000
const untilGone = 5000

/** Keeps uploads going and in view, whatever page is opened. */
export function UploadDock({ recordId: workspaceId }: PartProps) {
  const summary = useSyncExternalStore(uploads.subscribe, uploads.summary)
  const userId = useUserId()
  const queryClient = useQueryClient()
  const { total, finished, isRunning, duplicates, problems } = summary
  const isDone = total > 0 && !isRunning && duplicates === 0 && problems.length === 0
  useEffect(() => uploads.keepFor(workspaceId, userId), [workspaceId, userId])
  useEffect(() => {
    if (!isRunning) return undefined
    const ask = (event: BeforeUnloadEvent) => event.preventDefault()
    window.addEventListener('beforeunload', ask)
    return () => window.removeEventListener('beforeunload', ask)
  }, [isRunning])
  // What went well needs nobody's answer.
  useEffect(() => {
    if (!isDone) return undefined
    const close = setTimeout(uploads.clear, untilGone)
    return () => clearTimeout(close)
  }, [isDone])
  // What has arrived shows soon, and not for each file anew.
  const hasFinished = finished > 0
  useEffect(() => {
    if (!hasFinished) return undefined
    const refresh = () => {
      for (const list of [...fileQueries, ...folderQueries]) void queryClient.invalidateQueries({ queryKey: [list] })
    }
    refresh()
    if (!isRunning) return undefined
    const timer = setInterval(refresh, step)
    return () => clearInterval(timer)
  }, [hasFinished, isRunning, queryClient])
  return total > 0 && !(isDone && summary.stored === 0) && <UploadCard summary={summary} />
}
