import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { errorMessageOf } from '~/packages/db/backendError'
import type { DroppedFile } from './droppedFiles'
import type { DuplicateCheckResult, UploadPlace } from './uploadFile'

export type DuplicateChoice = 'skip' | 'keep' | 'replace'
export type UploadStatus = 'waiting' | 'running' | 'duplicate' | 'done' | 'skipped' | 'failed' | 'cancelled'
/** Stores one file and lists it, or says that its content is here already. */
export type UploadStep = (
  item: UploadItem,
  folderId: string | null,
  onProgress?: (percent: number) => void,
) => Promise<'done' | DuplicateCheckResult>
export type UploadItem = {
  id: string
  file: File
  relativePath?: string
  open?: () => Promise<File>
  /** With a step of its own the file goes to another library than that of the team, which the named queries show. */
  place: UploadPlace & { step?: UploadStep; lists?: string[] }
  /** Percents, while it is on its way. */
  progress?: number
  /** Where the file lies once it is sent: tried again it is the same one. */
  storageKey?: string
  status: UploadStatus
  /** Why it failed, in the words of whoever refused it. */
  error?: string
  duplicate?: DuplicateCheckResult
  /** What the person wants with content that is here already. */
  choice?: DuplicateChoice
}

export type UploadSummary = {
  total: number
  /** Stored or skipped. */
  finished: number
  stored: number
  isRunning: boolean
  isOffline: boolean
  /** Those that are here already, and wait for an answer. */
  duplicates: UploadItem[]
  /** Those on their way, then the first that wait. */
  current: UploadItem[]
  /** Those that failed or were cancelled. */
  problems: UploadItem[]
  /** The queries of other libraries to which some of them go. */
  lists: string[]
}

/** What the queue needs of the world, so that its rules can be tried without one. */
export type UploadSteps = {
  folders: (paths: string[], place: UploadPlace) => Promise<Map<string, string>>
  upload: UploadStep
  isOnline: () => boolean
  whenOnline: () => Promise<void>
}

const atOnce = 5
const mostTries = 4
const mostShown = 50

/** What has to be fetched is held only while it is on its way, so that a thousand such files need no more room than five. */
async function send(upload: UploadStep, item: UploadItem, ...more: [string | null, (percent: number) => void]) {
  if (!item.open) return upload(item, ...more)
  const opened = { ...item, file: await item.open() }
  try {
    return await upload(opened, ...more)
  } finally {
    item.storageKey = opened.storageKey
  }
}

/** One queue for the whole page: new files join what is under way. */
export function createUploads(steps: UploadSteps) {
  let items: UploadItem[] = []
  let running = 0
  let summary: UploadSummary | undefined
  const listeners = new Set<() => void>()
  const trees = new WeakMap<UploadItem, Promise<Map<string, string>>>()

  let isTelling = false
  /** Thousands of files must not draw thousands of times. */
  function tell() {
    if (isTelling) return
    isTelling = true
    setTimeout(() => {
      isTelling = false
      summary = undefined
      for (const listener of listeners) listener()
    }, 50)
  }
  function set(item: UploadItem, status: UploadStatus, error?: string) {
    item.status = status
    item.error = error
    tell()
  }

  async function attempt(item: UploadItem): Promise<void> {
    for (let tried = 1; ; tried++) {
      await steps.whenOnline()
      try {
        const tree = await trees.get(item)
        const folderId = tree?.get(item.relativePath ?? '') ?? item.place.folderId
        const outcome = await send(steps.upload, item, folderId, (percent) => {
          item.progress = percent
          tell()
        })
        if (outcome === 'done') return set(item, 'done')
        item.duplicate = outcome
        return set(item, 'duplicate')
      } catch (error) {
        // What the connection broke off waits for it, and goes on.
        const mayGoOn = isNetworkFailure(error) || !steps.isOnline()
        if (!mayGoOn || tried >= mostTries) return set(item, 'failed', errorMessageOf(error))
      }
    }
  }

  function goOn() {
    for (const item of items) {
      if (running >= atOnce) return
      if (item.status !== 'waiting') continue
      running++
      set(item, 'running')
      void attempt(item).finally(() => {
        running--
        goOn()
      })
    }
  }

  return {
    subscribe(listener: () => void) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    summary(): UploadSummary {
      const of = (...statuses: UploadStatus[]) => items.filter(({ status }) => statuses.includes(status))
      summary ??= {
        total: items.length,
        finished: of('done', 'skipped').length,
        stored: of('done').length,
        isRunning: of('waiting', 'running').length > 0,
        isOffline: !steps.isOnline(),
        duplicates: of('duplicate'),
        current: [...of('running'), ...of('waiting').slice(0, mostShown)],
        problems: of('failed', 'cancelled'),
        lists: [...new Set(items.flatMap(({ place }) => place.lists ?? []))],
      }
      return summary
    },
    add(files: DroppedFile[], place: UploadItem['place']) {
      // A new run counts from its beginning.
      if (!items.some(({ status }) => ['waiting', 'running', 'duplicate'].includes(status))) items = []
      const added = files.map(({ file, relativePath, open }): UploadItem => ({
        id: crypto.randomUUID(),
        file,
        relativePath,
        open,
        place,
        status: 'waiting',
      }))
      const paths = files.flatMap(({ relativePath }) => relativePath ?? [])
      if (paths.length > 0) {
        const tree = steps
          .whenOnline()
          .then(() => steps.folders(paths, place))
          .catch((error: unknown) => {
            console.warn('Failed to create folder structure:', error)
            return new Map<string, string>()
          })
        for (const item of added) trees.set(item, tree)
      }
      items = [...items, ...added]
      tell()
      goOn()
    },
    /** Those of some files that have arrived, once none of them is under way or waits for an answer. */
    stored: (files: File[]) =>
      new Promise<File[]>((resolve) => {
        const look = () => {
          const own = items.filter(({ file }) => files.includes(file))
          if (own.some(({ status }) => ['waiting', 'running', 'duplicate'].includes(status))) return
          listeners.delete(look)
          resolve(own.filter(({ status }) => status === 'done').map(({ file }) => file))
        }
        listeners.add(look)
        look()
      }),
    /** What is under way finishes. */
    cancel() {
      for (const item of items) if (['waiting', 'duplicate'].includes(item.status)) set(item, 'cancelled')
    },
    /** Once for all that are here already, or for one of them. */
    choose(choice: DuplicateChoice, id?: string) {
      for (const item of items) {
        if (item.status !== 'duplicate' || (id && id !== item.id)) continue
        item.choice = choice
        set(item, choice === 'skip' ? 'skipped' : 'waiting')
      }
      goOn()
    },
    retry(ids?: string[]) {
      for (const item of items)
        if (['failed', 'cancelled'].includes(item.status) && (!ids || ids.includes(item.id))) set(item, 'waiting')
      goOn()
    },
    /** Another workspace or person ends what others began. */
    keepFor(workspaceId: string, userId: string) {
      const isOther = ({ place }: UploadItem) => place.workspaceId !== workspaceId || place.userId !== userId
      for (const item of items)
        if (isOther(item) && ['waiting', 'duplicate'].includes(item.status)) set(item, 'cancelled')
    },
    /** The connection came or went. */
    refresh: tell,
    clear() {
      items = items.filter(({ status }) => ['waiting', 'running', 'duplicate'].includes(status))
      tell()
    },
  }
}
