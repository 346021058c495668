import { useMutation } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { useUserId } from '~/packages/core/identity/useUserId'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import type { ComposedFile, ComposedFiles } from '~/shared/writing/composer/composedMail'
import { attachFile, attachForwarded, detachFile, type MailStart } from './draftsData'
import { dropQueuedFile } from './queuedFiles'

type UnderWay = { draftId: string; file: File; done: Promise<void>; problem?: string }

/** Files that are being stored, or could not be, by their ids: also those of a mail that was closed meanwhile. */
const underWay = new Map<string, UnderWay>()

const ofDraft = (wanted: string) => [...underWay].filter(([, { draftId }]) => draftId === wanted)

export const filesUnderWay = (draftId: string): ComposedFile[] =>
  ofDraft(draftId).map(([id, { file, problem }]) => ({ id, name: file.name, size: file.size, problem }))

type Options = {
  workspaceId: string
  /** Stores the draft that the files belong to. */
  keepDraft: () => Promise<void>
  /** Keeps a file for which there is no connection in this browser, until there is one. */
  queue: (chosen: { id: string; file: File }) => Promise<void>
}

/** The files of a draft: they are stored as soon as they are chosen. */
export function useDraftFiles({ draftId, ...start }: MailStart, { workspaceId, keepDraft, queue }: Options) {
  const { t } = useTranslation('writing')
  const userId = useUserId()
  const [state, setState] = useState<{ items: ComposedFile[]; forwards?: string }>(() => ({
    items: start.files.map((item) => ({ ...item, isUploading: !item.problem && underWay.has(item.id) })),
    forwards: start.forwards,
  }))
  /** What goes along at this moment, also for a mail that is being sent since. */
  const latest = useRef(state)
  const set = (changes: Partial<typeof state>) => {
    latest.current = { ...latest.current, ...changes }
    setState(latest.current)
  }
  const change = (id: string, changes: Partial<ComposedFile>) =>
    set({ items: latest.current.items.map((item) => (item.id === id ? { ...item, ...changes } : item)) })

  const storeFile = async (id: string, file: File) => {
    try {
      await keepDraft()
      await attachFile(file, id, { draftId, workspaceId, userId })
    } catch (error) {
      if (onlineMonitor.online && !isNetworkFailure(error)) throw error
      if (underWay.has(id)) await queue({ id, file })
    }
    // It was removed while it was on its way.
    if (!underWay.delete(id) && !(await dropQueuedFile(id))) await detachFile(id)
  }
  const follow = ([id, one]: [string, UnderWay]) => {
    one.done.then(
      () => change(id, { isUploading: false }),
      () => change(id, { isUploading: false, problem: one.problem }),
    )
  }
  const store = (id: string, file: File) => {
    const one: UnderWay = { draftId, file, done: Promise.resolve() }
    underWay.set(id, one)
    one.done = storeFile(id, file).catch((error: unknown) => {
      one.problem = error instanceof Error ? error.message : String(error)
      throw new Error(t('files.notStored', '“{{name}}” could not be attached', { name: file.name }), { cause: error })
    })
    change(id, { isUploading: true, problem: undefined })
    follow([id, one])
  }
  const followEarlier = useEffectEvent(() => ofDraft(draftId).forEach(follow))
  useEffect(() => followEarlier(), [])

  const { mutate: detach } = useMutation({
    mutationFn: detachFile,
    meta: { failureTitle: t('files.notRemoved', 'The file could not be removed') },
  })
  const files: ComposedFiles = {
    items: state.items,
    onAdd: (added) => {
      const fresh = added.map((file) => ({ id: crypto.randomUUID(), file }))
      const items = fresh.map(({ id, file }) => ({ id, name: file.name, size: file.size }))
      set({ items: [...latest.current.items, ...items] })
      for (const { id, file } of fresh) store(id, file)
    },
    onRetry: (id) => {
      const file = underWay.get(id)?.file
      if (file) store(id, file)
    },
    onRemove: (id) => {
      set({ items: latest.current.items.filter((item) => item.id !== id) })
      // What is still on its way is taken off the draft once it is there.
      if (!underWay.delete(id)) void dropQueuedFile(id).then((hasWaited) => hasWaited || detach(id))
    },
  }

  const copying = useRef<Promise<void>>(undefined)
  const copyForwarded = async (messageId: string) => {
    await keepDraft()
    const copies = await attachForwarded(messageId, draftId)
    const { items } = latest.current
    const known = new Set(items.map(({ id }) => id))
    set({ forwards: undefined, items: [...items, ...copies.filter(({ id }) => !known.has(id))] })
  }
  /** Brings the files of the mail that is forwarded, unless they are there. */
  const copyFiles = async () => {
    const { forwards } = latest.current
    if (!forwards) return
    copying.current ??= copyForwarded(forwards).finally(() => (copying.current = undefined))
    await copying.current
  }
  return {
    files,
    forwards: state.forwards,
    copyFiles,
    /** All files, once each is stored or waits in this browser. Throws where one could not be. */
    whenKept: async (): Promise<ComposedFile[]> => {
      await copyFiles()
      // More may be chosen meanwhile.
      for (let left = ofDraft(draftId); left.length > 0; left = ofDraft(draftId))
        // oxlint-disable-next-line no-await-in-loop
        await Promise.all(left.map(([, { done }]) => done))
      return latest.current.items
    },
  }
}
