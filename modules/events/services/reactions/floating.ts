import { reactionEmoji } from '~/packages/core/events/socialEvents'

export type FloatingReaction = {
  id: string
  emoji: string
  /** In percent of the width. */
  x: number
  /** In seconds. */
  delay: number
}

/** So many earlier ones stay when another one comes. */
const most = 20

const isReaction = (payload: unknown): payload is { emoji: string } =>
  reactionEmoji.some((emoji) => emoji === Object(payload).emoji)

/** The emoji on their way up, with the one that has just come. Whoever is connected could send any other text. */
export function withReaction(floating: FloatingReaction[], payload: unknown): FloatingReaction[] {
  if (!isReaction(payload)) return floating
  const { emoji } = payload
  const id = `${Date.now()}-${Math.random()}`
  return [...floating.slice(-most), { id, emoji, x: 10 + Math.random() * 80, delay: Math.random() * 0.3 }]
}
