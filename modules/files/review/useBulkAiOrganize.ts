import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import { fileQueries } from '~/modules/files/services/useFileChanges'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction, type FunctionAnswer } from '~/packages/db/callFunction'
import { changeRow } from '~/shared/records/changeRow'

export type BulkOrganizeProgress = {
  total: number
  completed: number
  failed: number
  /** The file that is being looked at; none in between. */
  currentAssetId: string | null
}
/** What a file was given, so that it can be taken back. */
export type Applied = NonNullable<FunctionAnswer<'ai-organize'>['applied']>

const nothing: BulkOrganizeProgress = { total: 0, completed: 0, failed: 0, currentAssetId: null }

/** Has AI put chosen files in order, one after the other. */
export function useBulkAiOrganize() {
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  // Outside of what is drawn, so that two quick starts don't both pass.
  const isGoing = useRef(false)
  const isCancelled = useRef(false)
  const [isProcessing, setProcessing] = useState(false)
  const [progress, setProgress] = useState(nothing)
  const [failedAssets, setFailed] = useState<{ id: string; error: string }[]>([])
  const [applied, setApplied] = useState<Record<string, Applied>>({})
  const [source, setSource] = useState<'ai' | 'names'>()
  const [takenBack, setTakenBack] = useState<string[]>([])
  // Whoever leaves the page could no longer see what changes, nor take it back.
  useEffect(() => {
    isCancelled.current = false
    return () => void (isCancelled.current = true)
  }, [])
  const refresh = () => {
    for (const list of ['brand-hub-assets', 'folders', 'workspace-tags', ...fileQueries])
      void queryClient.invalidateQueries({ queryKey: [list] })
  }

  const startBulkOrganize = async (assetIds: string[]) => {
    if (!workspaceId || assetIds.length === 0 || isGoing.current) return
    isGoing.current = true
    isCancelled.current = false
    setProcessing(true)
    setFailed([])
    setApplied({})
    const failures: { id: string; error: string }[] = []
    let completed = 0
    const tell = (currentAssetId: string | null) =>
      setProgress({ total: assetIds.length, completed, failed: failures.length, currentAssetId })
    tell(null)
    for (const assetId of assetIds) {
      if (isCancelled.current) break
      tell(assetId)
      try {
        const answer = await callFunction('ai-organize', { action: 'analyze_and_apply', assetId, workspaceId })
        const changes = answer.applied
        if (changes) setApplied((before) => ({ ...before, [assetId]: changes }))
        setSource(answer.source)
        completed++
      } catch (error) {
        failures.push({ id: assetId, error: (error instanceof Error && error.message) || 'Unknown error' })
        setFailed([...failures])
      }
      tell(null)
      refresh()
    }
    setProcessing(false)
    isGoing.current = false
  }

  /** Gives files back what they had: only what came by this is taken away. */
  const takeBack = async (assetIds: string[]) => {
    for (const assetId of assetIds) {
      const changes = applied[assetId]
      if (!changes) continue
      const { tags, title, folder } = changes
      if (tags.length > 0) {
        const wish = { operation: 'apply', workspace_id: workspaceId, asset_ids: [assetId], remove: tags }
        await callFunction('dam-tag-operations', wish)
      }
      const before = { ...(title && { title: null }), ...(folder && { folder_id: folder.before }) }
      await changeRow('assets', assetId, before)
      setApplied((before) => Object.fromEntries(Object.entries(before).filter(([id]) => id !== assetId)))
      setTakenBack((before) => [...before, assetId])
    }
  }
  return {
    startBulkOrganize,
    cancel: () => void (isCancelled.current = true),
    isProcessing,
    progress,
    failedAssets,
    applied,
    source,
    takeBack,
    takenBack,
    refresh,
  }
}
