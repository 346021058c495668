import { sentencesOf } from '~/packages/core/languages/sentences'

/** What is done with a recording once it is stored, in this order. */
export const processingStages = [
  'detecting_speakers',
  'generating_title',
  'summarising_ai',
  'extracting_action_items',
] as const
export type ProcessingStage = (typeof processingStages)[number]
export type StageStatus = 'pending' | 'processing' | 'complete' | 'failed'
export type ProcessingStatus = Partial<Record<ProcessingStage, StageStatus>>

export type OverallStatus = 'complete' | 'processing' | 'partial_failure' | 'failed' | 'pending'

export function overallStatusOf(stages: ProcessingStatus | null): OverallStatus {
  const found = Object.values(stages ?? {})
  const isAll = (status: StageStatus) => found.length > 0 && found.every((one) => one === status)
  if (isAll('complete')) return 'complete'
  if (found.includes('processing')) return 'processing'
  if (isAll('failed')) return 'failed'
  return found.includes('failed') ? 'partial_failure' : 'pending'
}

/** The steps that are still to be done, or done again. Without any record of them these are all. */
export const unfinishedStages = (stages: ProcessingStatus | null): ProcessingStage[] =>
  processingStages.filter((stage) => (stages ? stages[stage] !== undefined && stages[stage] !== 'complete' : true))

/** What one person said until the next one spoke, with its place in the recording in seconds. */
export type SpeakerTurn = {
  speaker: string
  text: string
  start: number
  end: number
  /** When each of its sentences begins. Corrected ones have none. */
  times?: number[]
}

/** When each sentence of a turn begins: as it was heard, or by its share of the words. */
export function sentenceTimes({ text, start, end, times }: SpeakerTurn): number[] {
  const sentences = sentencesOf(text)
  if (times?.length === sentences.length) return times
  let before = 0
  return sentences.map((sentence) => {
    const place = text.indexOf(sentence, before)
    before = place + sentence.length
    return start + (Math.max(0, end - start) * place) / Math.max(1, text.length)
  })
}

export const textOfTurns = (turns: readonly SpeakerTurn[]): string =>
  turns.map(({ speaker, text }) => `${speaker}: ${text}`).join('\n')

/** What a recording says of itself in a few words, made by the AI or taken from the talk. */
export type RecordingSummary = {
  summary?: string
  keyPoints?: string[]
  sentiment?: 'positive' | 'negative' | 'neutral'
  /** The headings of the chosen template. */
  sections?: { heading: string; text: string }[]
}
