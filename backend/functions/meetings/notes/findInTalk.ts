import { sentencesOf } from '~/packages/core/languages/sentences'
import type { LiveActionItem } from '~/packages/core/meetings/actionItem'

const asks = new Set(
  'what when where which whose does have with that this they them there from about said tell were will hva hvem hvor når hvilke sier sagt skal'.split(
    ' ',
  ),
)
const aboutPromises = /promis|agree|action|task|to.?do|lovet|lovte|oppgave|avtal/i

const stems = (text: string) =>
  new Set(
    (text.toLowerCase().match(/\p{L}{3,}/gu) ?? []).filter((word) => !asks.has(word)).map((word) => word.slice(0, 5)),
  )

/** The lines of a talk that share most words with a question; of a question about promises these, first those that it names. */
export function findInTalk(
  question: string,
  text: string,
  items: readonly Pick<LiveActionItem, 'text' | 'assignee'>[],
): string[] {
  const wanted = stems(question)
  const weigh = (line: string) => [...stems(line)].filter((stem) => wanted.has(stem)).length
  if (aboutPromises.test(question) && items.length > 0) {
    const lines = items.map((item) => (item.assignee ? `${item.assignee}: ${item.text}` : item.text))
    const named = lines.filter((line) => weigh(line) > 0)
    return (named.length > 1 ? named : lines).slice(0, 8)
  }
  const lines = text.split('\n').flatMap((line) => {
    const [, speaker = '', said = line] = /^([^:]{1,80}): (.*)$/.exec(line) ?? []
    return sentencesOf(said).map((sentence) => (speaker ? `${speaker}: ${sentence}` : sentence))
  })
  return lines
    .map((line) => ({ line, weight: weigh(line) }))
    .filter(({ weight }) => weight > 0)
    .toSorted((one, other) => other.weight - one.weight)
    .slice(0, 4)
    .map(({ line }) => line)
}
