import type { PracticeMetrics } from '~/packages/core/speech/speechMetrics'
import type { Speech } from './patterns'

export type Feedback = { summary: string; strengths: string[]; improvements: string[] }

type Finding = { isGood: boolean; english: string; norwegian: string }

/** People follow best between these, in words a minute. */
const [slowest, fastest] = [110, 165]

function findings({ wordsPerMinute, pauseCount, fillerWordCount, totalWords }: PracticeMetrics): Finding[] {
  const pace: Finding[] =
    wordsPerMinute === 0
      ? []
      : wordsPerMinute > fastest
        ? [
            {
              isGood: false,
              english: 'You speak fast. Breathe out after each sentence.',
              norwegian: 'Du snakker fort. Pust ut etter hver setning.',
            },
          ]
        : wordsPerMinute < slowest
          ? [
              {
                isGood: false,
                english: 'You speak slowly. Tell it as you would to a friend.',
                norwegian: 'Du snakker langsomt. Fortell det som til en venn.',
              },
            ]
          : [{ isGood: true, english: 'Your pace is easy to follow.', norwegian: 'Tempoet ditt er lett å følge.' }]
  const hasPauses = pauseCount > 0 && totalWords / (pauseCount + 1) <= 25
  return [
    ...pace,
    hasPauses
      ? { isGood: true, english: 'Your sentences are short.', norwegian: 'Setningene dine er korte.' }
      : {
          isGood: false,
          english: 'Make shorter sentences, with a pause after each.',
          norwegian: 'Lag kortere setninger, med en pause etter hver.',
        },
    fillerWordCount <= totalWords / 50
      ? { isGood: true, english: 'You hardly use filler words.', norwegian: 'Du bruker nesten ingen fyllord.' }
      : {
          isGood: false,
          english: 'Say nothing where you would say a filler word. The pause sounds calm.',
          norwegian: 'Si ingenting der du ville brukt et fyllord. Pausen virker rolig.',
        },
  ]
}

/** What pace, pauses and filler words tell by themselves. */
export function plainFeedback(metrics: PracticeMetrics, speech: Speech): Feedback {
  const all = findings(metrics)
  const say = (isGood: boolean) =>
    all.filter((one) => one.isGood === isGood).map(({ english, norwegian }) => (speech === 'no' ? norwegian : english))
  const [strengths, improvements] = [say(true), say(false)]
  const done = speech === 'no' ? 'Dette var en god runde.' : 'That was a good take.'
  return { summary: improvements[0] ?? done, strengths, improvements }
}
