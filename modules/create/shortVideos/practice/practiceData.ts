import { queryOptions } from '@tanstack/react-query'
import type { PracticeMetrics } from '~/packages/core/speech/speechMetrics'
import { backendClient } from '~/packages/db/backendClient'
import type { FunctionAnswer } from '~/packages/db/callFunction'
import type { Database, Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

export type PracticeSession = Database['public']['Tables']['glinto_practice_sessions']['Row']
export type Feedback = FunctionAnswer<'glinto-analyze-practice'>['feedback']

const sessions = () => backendClient.from('glinto_practice_sessions')

/** The latest takes, of all exercises. */
export const practiceQuery = (userId: string) =>
  queryOptions({
    queryKey: ['glinto-practice', userId],
    queryFn: async ({ signal }) => {
      const latest = sessions().select().eq('user_id', userId).order('created_at', { ascending: false }).limit(100)
      return (await latest.abortSignal(signal).throwOnError()).data
    },
    enabled: userId !== '',
  })

const number = (value: Json | undefined) => (typeof value === 'number' ? value : 0)

export function metricsOf({
  metrics,
  duration_seconds,
}: Pick<PracticeSession, 'metrics' | 'duration_seconds'>): PracticeMetrics {
  const { wordsPerMinute, pauseCount, fillerWordCount, fillerWords, totalWords } = jsonObject(metrics)
  return {
    wordsPerMinute: number(wordsPerMinute),
    pauseCount: number(pauseCount),
    fillerWordCount: number(fillerWordCount),
    fillerWords: Array.isArray(fillerWords) ? fillerWords.filter((word) => typeof word === 'string') : [],
    totalWords: number(totalWords),
    speakingDuration: duration_seconds,
  }
}

type NewSession = Pick<PracticeSession, 'exercise_id' | 'subject' | 'transcript'> & { metrics: PracticeMetrics }

/** Answers the id of the take. */
export async function savePracticeSession({ metrics, ...take }: NewSession): Promise<string> {
  const row = { ...take, metrics, duration_seconds: metrics.speakingDuration }
  return (await sessions().insert(row).select('id').single().throwOnError()).data.id
}

export async function storeFeedback(id: string, feedback: Feedback): Promise<void> {
  await sessions().update({ feedback }).eq('id', id).throwOnError()
}
