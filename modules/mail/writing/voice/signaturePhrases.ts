/** A message, as far as it shows how somebody writes. */
export type WrittenMail = { folder: string; from_name: string | null; body: string }

const [shortest, longest] = [12, 95]
const greetings = new Set(
  'dear|hi|hello|best regards|kind regards|cheers|thanks|thanks,|med vennlig hilsen|beste hilsen'.split('|'),
)

/** Without the marks of lists and quotations around it. */
const normalizePhrase = (piece: string): string =>
  piece
    .replace(/\s+/g, ' ')
    .replace(/^[\s>*•–—"“”'-]+|["“”'\s]+$/g, '')
    .trim()

/** How people turn to each other says more of them than what a mail was about. */
const turnsToSomebody = /\b(you|your|please|thank|happy|glad|let me know|forward to|du|deg|dere|gjerne|takk|håper)\b/i

/** What comes back again and again is somebody's own. Figures, addresses and names in it belong to one mail. */
function phraseScore(phrase: string, times: number): number {
  const isOfOneMail = /\d|@|https?:|www\./.test(phrase) || /\S\s+\p{Lu}\p{Ll}/u.test(phrase)
  const own = turnsToSomebody.test(phrase) ? 150 : 0
  return Math.min(times, 5) * 40 + own - Math.abs(phrase.length - 45) - (isOfOneMail ? 80 : 0)
}

/** The phrases that tell a person's sent mail from that of others, the most telling first. */
export function extractSignaturePhrases(messages: WrittenMail[], count = 6): string[] {
  const found = new Map<string, { phrase: string; times: number }>()
  for (const { folder, from_name, body } of messages) {
    if (folder !== 'sent' && from_name?.toLowerCase() !== 'you') continue
    for (const piece of body.split(/[\r\n.!?]+/)) {
      const phrase = normalizePhrase(piece)
      const key = phrase.toLowerCase()
      if (phrase.length < shortest || phrase.length > longest || greetings.has(key)) continue
      found.set(key, { phrase, times: (found.get(key)?.times ?? 0) + 1 })
    }
  }
  return [...found.values()]
    .toSorted((one, other) => phraseScore(other.phrase, other.times) - phraseScore(one.phrase, one.times))
    .slice(0, count)
    .map(({ phrase }) => phrase)
}
