import { useSyncExternalStore } from 'react'

/** A piece of what somebody says. Until it is final its words still change. */
export type Caption = { id: string; personId: string; name: string; text: string; isFinal: boolean }
/** With the moments at which it began and last changed. */
export type TimedCaption = Caption & { since: number; until: number }

/** A long meeting has some thousand. */
const most = 3000

const lines = new Map<string, TimedCaption>()
let ids: readonly string[] = []
const listeners = new Set<() => void>()

/** The line changes, and the list only with a new one. */
export function addCaption(caption: Caption): void {
  if (!caption.text.trim()) return
  if (!lines.has(caption.id)) {
    ids = [...ids.slice(-most), caption.id]
    for (const id of lines.keys()) {
      if (lines.size < most) break
      lines.delete(id)
    }
  }
  const now = Date.now()
  lines.set(caption.id, { ...caption, since: lines.get(caption.id)?.since ?? now, until: now })
  listeners.forEach((listener) => listener())
}

export function clearCaptions(): void {
  lines.clear()
  ids = []
  listeners.forEach((listener) => listener())
}

const follow = (listener: () => void) => {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

export const useCaptionIds = () => useSyncExternalStore(follow, () => ids)
export const useCaption = (id: string) => useSyncExternalStore(follow, () => lines.get(id))

/** All that is final, in the order in which it began. */
export const writtenCaptions = (): TimedCaption[] =>
  ids.flatMap((id) => lines.get(id) ?? []).filter(({ isFinal }) => isFinal)

/** The same, a line each, with who said it. */
export const writtenWords = (): string =>
  writtenCaptions()
    .map(({ name, text }) => `${name}: ${text}`)
    .join('\n')
