import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { localText, readJson } from '~/packages/db/textStore'

const key = 'zorvex:chat-emoji-use'
const shown = 8

const readCounts = (): Record<string, number> => readJson<Record<string, number>>(localText.get(key)) ?? {}

/** Counts a sign that was chosen, so that it is at hand the next time. */
export function recordEmojiUse(sign: string): void {
  const counts = readCounts()
  localText.set(key, JSON.stringify({ ...counts, [sign]: (counts[sign] ?? 0) + 1 }))
}

/** The signs that the person has chosen most in this browser. */
export const frequentEmojis = (): string[] =>
  Object.entries(readCounts())
    .sort(([, one], [, other]) => other - one)
    .slice(0, shown)
    .map(([sign]) => sign)

/** The signs with which the person reacted last, for a browser that knows none yet. */
export const ownReactionsQuery = (userId: string) =>
  queryOptions({
    queryKey: ['own-reactions', userId],
    queryFn: async () => {
      const rows = backendClient.from('chat_reactions').select('emoji').eq('user_id', userId)
      const { data } = await rows.order('created_at', { ascending: false }).limit(60).throwOnError()
      return [...new Set(data.map(({ emoji }) => emoji))].slice(0, shown)
    },
  })
