import { useSyncExternalStore } from 'react'

/** A piece of what somebody says. Until it is final its words still change. */
export type Caption = { id: string; personId: string; name: string; text: string; isFinal: boolean }

/** A long meeting has some thousand. */
const most = 3000

const lines = new Map<string, Caption>()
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
  lines.set(caption.id, caption)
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

/** All that is final, a line each, with who said it. */
export const writtenWords = (): string =>
  ids
    .flatMap((id) => lines.get(id) ?? [])
    .filter(({ isFinal }) => isFinal)
    .map(({ name, text }) => `${name}: ${text}`)
    .join('\n')
