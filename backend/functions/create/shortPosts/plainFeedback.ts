import { textsIn } from '~/backend/server/texts/textsIn'
import type { Translate } from '~/packages/core/translations'
import type { PracticeMetrics } from '~/packages/core/speech/speechMetrics'

export type Feedback = { summary: string; strengths: string[]; improvements: string[] }

type Finding = { isGood: boolean; words: string }

/** People follow best between these, in words a minute. */
const [slowest, fastest] = [110, 165]

function findings(
  { wordsPerMinute, pauseCount, fillerWordCount, totalWords }: PracticeMetrics,
  t: Translate,
): Finding[] {
  const pace: Finding[] =
    wordsPerMinute === 0
      ? []
      : wordsPerMinute > fastest
        ? [
            {
              isGood: false,
              words: t('coach:fast', 'You speak fast. Breathe out after each sentence.'),
            },
          ]
        : wordsPerMinute < slowest
          ? [
              {
                isGood: false,
                words: t('coach:slow', 'You speak slowly. Tell it as you would to a friend.'),
              },
            ]
          : [{ isGood: true, words: t('coach:pace', 'Your pace is easy to follow.') }]
  const hasPauses = pauseCount > 0 && totalWords / (pauseCount + 1) <= 25
  return [
    ...pace,
    hasPauses
      ? { isGood: true, words: t('coach:short', 'Your sentences are short.') }
      : {
          isGood: false,
          words: t('coach:long', 'Make shorter sentences, with a pause after each.'),
        },
    fillerWordCount <= totalWords / 50
      ? { isGood: true, words: t('coach:fewFillers', 'You hardly use filler words.') }
      : {
          isGood: false,
          words: t('coach:fillers', 'Say nothing where you would say a filler word. The pause sounds calm.'),
        },
  ]
}

/** What pace, pauses and filler words tell by themselves. */
export function plainFeedback(metrics: PracticeMetrics, language: string): Feedback {
  const t = textsIn(language)
  const all = findings(metrics, t)
  const say = (isGood: boolean) => all.filter((one) => one.isGood === isGood).map(({ words }) => words)
  const [strengths, improvements] = [say(true), say(false)]
  return { summary: improvements[0] ?? t('coach:good', 'That was a good take.'), strengths, improvements }
}
