import { useSyncExternalStore } from 'react'

/** What opens over the chat, whoever asks for it: a menu, or the address with which the chat was opened. */
export type ChatDialog = 'experience' | 'new message' | 'huddle'

let shown: ChatDialog | undefined
const listeners = new Set<() => void>()

export function showChatDialog(dialog: ChatDialog | undefined): void {
  shown = dialog
  listeners.forEach((listener) => listener())
}

const follow = (listener: () => void) => {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

export const useChatDialog = () => useSyncExternalStore(follow, () => shown)
