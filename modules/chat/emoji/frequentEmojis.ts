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
