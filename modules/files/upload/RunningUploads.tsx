import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useSyncExternalStore } from 'react'
import { fileQueries } from '~/modules/files/services/useFileChanges'
import { uploads } from '~/modules/files/services/upload/uploads'
import { useUserId } from '~/packages/core/identity/useUserId'
import type { PartProps } from '~/shared/nav/feature'
import { UploadCard } from './UploadCard'

/** Lists that change all the time are hard to read, and slow down a thousand files. */
const stepOf = (total: number) => (total > 100 ? 10_000 : 3000)
const untilGone = 5000

/** Keeps uploads going and in view, whatever page is opened. */
export function RunningUploads({ recordId: workspaceId }: PartProps) {
  const summary = useSyncExternalStore(uploads.subscribe, uploads.summary)
  const userId = useUserId()
  const queryClient = useQueryClient()
  const { total, finished, isRunning, duplicates, problems } = summary
  const isDone = total > 0 && !isRunning && duplicates.length === 0 && problems.length === 0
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
  const step = stepOf(total)
  const lists = ['folders', ...fileQueries, ...summary.lists].join(' ')
  useEffect(() => {
    if (!hasFinished) return undefined
    const refresh = () => {
      for (const list of lists.split(' ')) void queryClient.invalidateQueries({ queryKey: [list] })
    }
    refresh()
    if (!isRunning) return undefined
    const timer = setInterval(refresh, step)
    return () => clearInterval(timer)
  }, [hasFinished, isRunning, step, lists, queryClient])
  return total > 0 && !(isDone && summary.stored === 0) && <UploadCard summary={summary} />
}
