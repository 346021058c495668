import { changeOffline } from '~/packages/core/offline/offlineDatabase'
import { writeSnapshot } from '~/packages/core/offline/snapshots'
import { localText, readJson } from '~/packages/db/textStore'
import type { Loaded } from './chatMessage'
import { messagesKey, pageSize } from './messagesData'

const month = 30 * 86_400_000
const most = 30
const listKey = 'zorvex:chat-kept'
const idOf = (channelId: string) => `chat-messages:${channelId}`

/** Lets go of the conversations that were not opened for the longest time. */
async function pruneChatCacheEntries(latest: string): Promise<void> {
  const before = readJson<string[]>(localText.get(listKey)) ?? []
  const kept = [latest, ...before.filter((id) => id !== latest)]
  localText.set(listKey, JSON.stringify(kept.slice(0, most)))
  const old = kept.slice(most)
  if (old.length > 0)
    await changeOffline(['snapshots'], ({ snapshots }) => old.forEach((id) => snapshots.delete(idOf(id))))
}

/** Keeps the end of a conversation in this browser: it opens at once, also without a connection. */
export async function keepConversation(channelId: string, { messages, hasOlder, hasNewer }: Loaded): Promise<void> {
  if (hasNewer) return
  const last = messages.filter(({ _state }) => !_state).slice(-pageSize)
  const data: Loaded = { messages: last, hasOlder: hasOlder || messages.length > last.length, hasNewer }
  await writeSnapshot({ id: idOf(channelId), queryKey: messagesKey(channelId), data, maxAge: month })
  await pruneChatCacheEntries(channelId)
}
