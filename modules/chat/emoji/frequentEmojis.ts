import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { localText, readJson } from '~/packages/db/textStore'

const key = 'zorvex:chat-emoji-use'
const shown = 8

const readCounts = (): Counts => readJson<Counts>(localText.get(key)) ?? {}

type Counts = Record<string, number>

/** A browser that has seen few signs goes on from the person's own reactions. */
const countsFrom = (reacted: Counts): Counts => ({ ...(knowsFewEmojis() && reacted), ...readCounts() })

export const knowsFewEmojis = (): boolean => Object.keys(readCounts()).length < shown

/** Counts a sign that was chosen, so that it is at hand the next time. */
export function recordEmojiUse(sign: string, reacted: Counts): void {
  const counts = countsFrom(reacted)
  localText.set(key, JSON.stringify({ ...counts, [sign]: (counts[sign] ?? 0) + 1 }))
}

/** The signs that the person has chosen most. */
export const frequentEmojis = (reacted: Counts): string[] =>
  Object.entries(countsFrom(reacted))
    .sort(([, one], [, other]) => other - one)
    .slice(0, shown)
    .map(([sign]) => sign)

/** How often the person reacted with each sign lately. */
export const ownReactionsQuery = (userId: string) =>
  queryOptions({
    queryKey: ['own-reactions', userId],
    queryFn: async () => {
      const rows = backendClient.from('chat_reactions').select('emoji').eq('user_id', userId)
      const { data } = await rows.order('created_at', { ascending: false }).limit(60).throwOnError()
      const counts: Counts = {}
      for (const { emoji } of data) counts[emoji] = (counts[emoji] ?? 0) + 1
      return counts
    },
  })
