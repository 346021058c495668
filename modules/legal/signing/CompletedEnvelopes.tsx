import { useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useQuiet } from '~/packages/core/boot/useQuiet'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { localText } from '~/packages/db/textStore'
import { completedDetail } from './completedDetail'
import { completedEnvelopesQuery } from './completedEnvelopesQuery'

const heardKey = (workspaceId: string) => `envelopes heard ${workspaceId}`
/** Tells other modules of envelopes that all have signed, also of those that were completed while nobody was here. */
export function CompletedEnvelopes() {
  const workspaceId = useWorkspaceId()
  const isQuiet = useQuiet()
  const { data } = useQuery({ ...completedEnvelopesQuery(workspaceId), enabled: isQuiet && workspaceId !== '' })
  useEffect(() => {
    // In another browser people have heard of all older ones already.
    const heard = localText.get(heardKey(workspaceId)) ?? new Date(Date.now() - 3_600_000).toISOString()
    const fresh = data?.filter(({ completed_at }) => (completed_at ?? '') > heard) ?? []
    for (const envelope of fresh) {
      const detail = completedDetail(workspaceId, envelope)
      if (detail) window.dispatchEvent(new CustomEvent('zorvex:envelope-completed', { detail }))
    }
    const latest = fresh[0]?.completed_at
    if (latest) localText.set(heardKey(workspaceId), latest)
  }, [workspaceId, data])
  return null
}
