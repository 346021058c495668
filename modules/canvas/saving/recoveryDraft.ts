import type { DesignPage } from '~/modules/create/services/page/designPage'
import type { DesignMetadata } from '~/modules/create/services/store/design'
import { translations } from '~/packages/core/translations'

export type CanvasRecoveryDraft = {
  version: number
  timestamp: number
  /** The tab that wrote it, and the stored version that it goes on from. */
  session: string
  basedOn: number | null
  pages: DesignPage[]
  designMetadata?: DesignMetadata
}

const prefix = 'canvas-recovery-'
const draftVersion = 1
const day = 24 * 60 * 60 * 1000
const longestAge = 30 * day

const keyOf = (designId: string) => prefix + designId

const isDraft = (value: Partial<CanvasRecoveryDraft> | null): value is CanvasRecoveryDraft =>
  value?.version === draftVersion && typeof value.timestamp === 'number' && Array.isArray(value.pages)

function readDraft(stored: string | null, now: number): CanvasRecoveryDraft | undefined {
  try {
    const draft: Partial<CanvasRecoveryDraft> | null = JSON.parse(stored ?? '')
    return isDraft(draft) && now - draft.timestamp <= longestAge ? draft : undefined
  } catch {
    return undefined
  }
}

/** What was changed and may not be saved yet. A full storage keeps the older draft. */
export function writeRecoveryDraft(designId: string, draft: Omit<CanvasRecoveryDraft, 'version' | 'timestamp'>): void {
  try {
    localStorage.setItem(keyOf(designId), JSON.stringify({ version: draftVersion, timestamp: Date.now(), ...draft }))
  } catch {
    // The next save keeps the changes: the draft is for what comes between.
  }
}

export function findRecoveryDraft(designId: string): CanvasRecoveryDraft | undefined {
  try {
    return readDraft(localStorage.getItem(keyOf(designId)), Date.now())
  } catch {
    return undefined
  }
}

export function removeRecoveryDraft(designId: string): void {
  try {
    localStorage.removeItem(keyOf(designId))
  } catch {
    // A browser without storage has no drafts either.
  }
}

/** Removes drafts that nobody will ask for: too old, of another form, or broken. */
export function purgeRecoveryDrafts(): void {
  try {
    const keys = Array.from({ length: localStorage.length }, (_, index) => localStorage.key(index) ?? '')
    const stale = keys.filter((key) => key.startsWith(prefix) && !readDraft(localStorage.getItem(key), Date.now()))
    for (const key of stale) localStorage.removeItem(key)
  } catch {
    // Tried again at the next opening.
  }
}

/** How long ago a draft was written, in words. */
export function formatDraftAge(timestamp: number, now: number = Date.now()): string {
  const { t } = translations
  const minutes = Math.floor((now - timestamp) / 60_000)
  const hours = Math.floor(minutes / 60)
  if (minutes < 1) return t('editor:canvas.recovery.timeJustNow', 'Time just now')
  if (hours < 1) return t('editor:canvas.recovery.timeMinutesAgo', '{{count}} min ago', { count: minutes })
  if (hours < 24) return t('editor:canvas.recovery.timeHoursAgo', '{{count}} h ago', { count: hours })
  return t('editor:canvas.recovery.timeDaysAgo', '{{count}} d ago', { count: Math.floor(hours / 24) })
}
