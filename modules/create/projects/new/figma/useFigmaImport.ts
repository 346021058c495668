import { useMutation } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { type FigmaImportProgress, figmaImportPercent } from '~/modules/exchange/services/importing/figmaImportPercent'
import type { FetchedFrame } from '~/modules/exchange/services/importing/figmaPages'
import { importAddress } from '~/modules/exchange/services/importing/useImportFile'
import { storePendingImport } from '~/packages/core/files/pendingImport'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { showToast } from '~/shared/ui/showToast'
import type { FigmaFrame } from './FigmaFrameGrid'

export type FigmaAccess = { figma_url: string; figma_token: string }
type FoundFile = { name: string; frames: FigmaFrame[] }

const pictureCount = 6
const tries = 5
const pause = 8000

const statusOf = (error: unknown): number | undefined => {
  const { cause } = error instanceof Error ? error : {}
  const context = typeof cause === 'object' && cause !== null && 'context' in cause ? cause.context : undefined
  return context instanceof Response ? context.status : undefined
}

type Options = { folder?: string; isTemplate?: boolean; collection?: string; onTaken: () => void }

/** Lists the frames of a file with their pictures, and fetches the chosen ones for the editor. The token stays in this page. */
export function useFigmaImport({ onTaken, ...place }: Options) {
  const { t, i18n } = useTranslation('projects')
  const navigate = useNavigate()
  const [pictures, setPictures] = useState(new Map<string, string | null>())
  const [progress, setProgress] = useState<FigmaImportProgress>()
  const asked = useRef(new Set<string>())
  const isGone = useRef(false)
  useEffect(() => {
    isGone.current = false
    return () => void (isGone.current = true)
  }, [])

  const listing = useMutation({
    mutationFn: async (access: FigmaAccess): Promise<FoundFile> => {
      const { name = '', frames = [] } = await callFunction('import-figma', access)
      asked.current.clear()
      setPictures(new Map())
      return { name, frames }
    },
    meta: { tellsFailure: true },
  })

  /** Small pictures of frames that came into view, some at a time. */
  async function show(frames: FigmaFrame[], access: FigmaAccess): Promise<void> {
    const waiting = frames.filter(({ nodeId }) => !asked.current.has(nodeId)).map(({ nodeId }) => nodeId)
    for (const id of waiting) asked.current.add(id)
    while (waiting.length && !isGone.current) {
      const node_ids = waiting.splice(0, pictureCount)
      const found = await callFunction('import-figma', { ...access, node_ids }, 'pictures').catch(() => ({}))
      const known = new Map<string, string | null>(Object.entries(found))
      setPictures((before) => new Map([...before, ...node_ids.map((id) => [id, known.get(id) ?? null] as const)]))
    }
  }

  const importing = useMutation({
    mutationFn: async ({ frames, name, ...access }: FigmaAccess & FoundFile) => {
      const fetched: FetchedFrame[] = []
      const tell = (stage: FigmaImportProgress['stage']) =>
        setProgress({
          stage,
          currentFrame: fetched.length,
          totalFrames: frames.length,
          currentImage: 0,
          totalImages: 0,
        })
      tell('collecting')
      for (const frame of frames) {
        const { nodeId } = frame
        for (let attempt = 1; !isGone.current; attempt++) {
          try {
            const wish = { ...access, node_ids: [nodeId], format: 'svg' }
            const found = new Map(Object.entries(await callFunction('import-figma', wish, 'pictures')))
            const svg = found.get(nodeId)
            if (svg) fetched.push({ ...frame, svg })
            break
          } catch (error) {
            if (statusOf(error) !== 503 || attempt >= tries) throw error
            tell('rate_paused')
            await new Promise((resolve) => setTimeout(resolve, pause))
          }
        }
        // Whoever closed the dialog wants nothing any more.
        if (isGone.current) return
        tell('fetching')
      }
      const missing = frames.filter(({ nodeId }) => !fetched.some((frame) => frame.nodeId === nodeId))
      const names = new Intl.ListFormat(i18n.language).format(missing.map((frame) => frame.name))
      const lost = t('figmaImport.missing', 'Figma did not provide {{names}}', { names })
      if (fetched.length === 0) throw new Error(lost)
      const data = new TextEncoder().encode(JSON.stringify(fetched)).buffer
      const file = { name, type: 'application/json', size: data.byteLength, data, importType: 'figma' }
      if (!(await storePendingImport(file))) throw new Error('The browser has no room for these frames')
      if (isGone.current) return
      if (missing.length > 0) showToast({ kind: 'info', title: lost, duration: 10_000 })
      onTaken()
      void navigate(importAddress('editor', place))
    },
    onSettled: () => setProgress(undefined),
    meta: { tellsFailure: true },
  })
  return {
    list: listing.mutate,
    isListing: listing.isPending,
    file: listing.data,
    problem: (importing.error ?? listing.error)?.message,
    pictures,
    show,
    importFrames: importing.mutate,
    isImporting: importing.isPending,
    progress,
    percent: progress ? figmaImportPercent(progress) : 0,
  }
}
