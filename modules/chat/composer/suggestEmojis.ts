import { plain as plainText } from '~/shared/ui/optionSearch'
import type { CustomEmoji } from '~/modules/chat/emoji/customEmojis'
import type { Emoji } from './emojis'

export type EmojiSuggestion = { name: string; insertText: string; sign?: string; custom?: CustomEmoji }

const plain = (text: string) =>
  plainText(text)
    .replace(/[^\p{L}\d]+/gu, ' ')
    .trim()

/** How well a name fits what was typed: whole, from its beginning, from that of a word, or a long part within; 0 if not at all. */
function score(name: string, query: string): number {
  const own = plain(name)
  const words = own.split(' ')
  if (own === query || words[0] === query) return 100
  if (own.startsWith(query)) return 80
  if (words.includes(query)) return 70
  if (words.some((word) => word.startsWith(query))) return 60
  return query.length > 3 && own.includes(query) ? 30 : 0
}

/** The signs that fit best, those of the workspace before others that fit as well. */
export function suggestEmojis(query: string, emojis: Emoji[], custom: CustomEmoji[], limit = 8): EmojiSuggestion[] {
  const wanted = plain(query)
  if (!wanted) return []
  const own = custom.map((emoji) => ({
    name: emoji.name,
    insertText: `:${emoji.name}:`,
    custom: emoji,
    score: score(emoji.name, wanted),
  }))
  const native = emojis.map(({ sign, name, words }) => ({
    name,
    insertText: sign,
    sign,
    score: score(words, wanted),
  }))
  return [...own, ...native]
    .filter((one) => one.score > 0)
    .sort((one, other) => other.score - one.score)
    .slice(0, limit)
}
