import { useMutation } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { useUserId } from '~/packages/core/identity/useUserId'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import type { ComposedFile, ComposedFiles } from '~/shared/writing/composer/composedMail'
import { attachFile, detachFile } from './draftsData'

type Place = { draftId: string; workspaceId: string }

/** The files of a draft: they are stored as soon as they are chosen. `keepDraft` stores the draft that they belong to. */
export function useDraftFiles(place: Place, first: ComposedFile[], keepDraft: () => Promise<void>) {
  const { t } = useTranslation('writing')
  const userId = useUserId()
  const [items, setItems] = useState(first)
  const chosen = useRef(new Map<string, File>())
  const underWay = useRef(new Map<string, Promise<void>>())
  const copies = useRef<Promise<ComposedFile[]>>(undefined)
  const lacksCopies = useRef(false)
  /** Those for which there was no connection. */
  const waiting = useRef(new Map<string, File>())
  const change = (id: string, changes: Partial<ComposedFile>) =>
    setItems((now) => now.map((item) => (item.id === id ? { ...item, ...changes } : item)))

  const store = (id: string, file: File) => {
    change(id, { isUploading: true, problem: undefined })
    waiting.current.delete(id)
    const run = async () => {
      try {
        await keepDraft()
        await attachFile(file, id, { ...place, userId })
        // It was removed while it was on its way.
        if (!underWay.current.has(id)) await detachFile(id)
        change(id, { isUploading: false })
      } catch (error) {
        if (!onlineMonitor.online || isNetworkFailure(error)) {
          waiting.current.set(id, file)
          return change(id, { isUploading: false })
        }
        const problem = error instanceof Error ? error.message : String(error)
        change(id, { isUploading: false, problem })
        throw new Error(t('files.notStored', '“{{name}}” could not be attached', { name: file.name }), { cause: error })
      }
    }
    const running = run()
    underWay.current.set(id, running)
    running.catch(() => undefined)
  }
  const { mutate: remove } = useMutation({
    mutationFn: detachFile,
    meta: { failureTitle: t('files.notRemoved', 'The file could not be removed') },
  })
  const files: ComposedFiles = {
    items,
    onAdd: (added) => {
      const fresh = added.map((file) => ({ id: crypto.randomUUID(), file }))
      for (const { id, file } of fresh) chosen.current.set(id, file)
      setItems((now) => [...now, ...fresh.map(({ id, file }) => ({ id, name: file.name, size: file.size }))])
      for (const { id, file } of fresh) store(id, file)
    },
    onRetry: (id) => {
      const file = chosen.current.get(id)
      if (file) store(id, file)
    },
    onRemove: (id) => {
      const isStored = !items.find((item) => item.id === id)?.problem
      underWay.current.delete(id)
      waiting.current.delete(id)
      setItems((now) => now.filter((item) => item.id !== id))
      if (isStored) remove(id)
    },
  }
  return {
    files,
    /** Files of another mail. Nothing is sent before they have come. */
    addCopies: async (copying: Promise<ComposedFile[]>) => {
      copies.current = copying
      try {
        const more = await copying
        setItems((now) => [...now, ...more])
      } catch (error) {
        lacksCopies.current = true
        throw error
      } finally {
        copies.current = undefined
      }
    },
    /** Once all files have arrived; answers those that came meanwhile. Throws where one could not be stored. */
    whenStored: async () => {
      for (const [id, file] of waiting.current) store(id, file)
      const [copied = []] = await Promise.all([copies.current, ...underWay.current.values()])
      return copied
    },
    /** Those that wait for a connection; undefined where files of another mail are missing, which only the server has. */
    whatWaits: async () => {
      await Promise.allSettled(underWay.current.values())
      return lacksCopies.current || copies.current ? undefined : waiting.current
    },
  }
}
