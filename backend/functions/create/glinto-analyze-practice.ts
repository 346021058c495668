import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { answerOnce, requestId } from '~/backend/server/functions/answerOnce'
import { askForFeedback, hasAI, readCreator, words } from './shortPosts/coach'
import { plainFeedback } from './shortPosts/plainFeedback'
import { computeSpeechMetrics } from '~/packages/core/speech/speechMetrics'

const body = v.object({
  transcript: v.pipe(words(20_000), v.nonEmpty()),
  exerciseType: words(60),
  exerciseTitle: words(300),
  /** In seconds. */
  duration: v.optional(v.pipe(v.number(), v.minValue(0), v.maxValue(3600)), 0),
  request_id: requestId,
})

/** Says what was good in a take with which somebody practised, and what to try next. */
export default edgeFunction(async (call) => {
  const { request_id, ...take } = await readBody(call.request, body)
  const creator = await readCreator(call)
  const metrics = computeSpeechMetrics(take.transcript, take.duration)
  return answerOnce(call, request_id, async () => ({
    feedback: hasAI(creator)
      ? { ...(await askForFeedback(creator, { ...take, metrics })), is_plain: false }
      : { ...plainFeedback(metrics, creator.language), is_plain: true },
  }))
})
