import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { watchRows } from '~/shared/live/watchRows'
import type { PartProps } from '~/shared/nav/feature'
import { useFeatures } from '~/shared/nav/featureContext'

/** Refreshes lists on screen when colleagues change their rows. What is being typed or chosen stays as it is. */
export function LiveRows({ recordId: workspaceId }: PartProps) {
  const queryClient = useQueryClient()
  const { live } = useFeatures()
  useEffect(() => {
    if (!workspaceId || live.length === 0) return
    return watchRows(
      workspaceId,
      live.map(({ table }) => table),
      (changed) => {
        const stale = live.filter(({ table }) => changed.includes(table)).flatMap(({ lists }) => lists)
        for (const name of new Set(stale)) void queryClient.invalidateQueries({ queryKey: [name] })
      },
    )
  }, [queryClient, live, workspaceId])
  return null
}
