const open = new Map<string, number>()

/** A conversation is in view, in the page or beside it. Answers how to say that it no longer is. */
export function showConversation(channelId: string): () => void {
  open.set(channelId, (open.get(channelId) ?? 0) + 1)
  return () => void open.set(channelId, (open.get(channelId) ?? 1) - 1)
}

/** Whether the person reads it just now, and needs no sound for what comes there. */
export const isLookedAt = (channelId: string): boolean => document.hasFocus() && (open.get(channelId) ?? 0) > 0
