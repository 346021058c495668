import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { answerOnce, requestId } from '~/backend/server/functions/answerOnce'
import { askForChange, contentType, hasAI, readCreator, words } from './shortPosts/coach'
import { shortened, wantsShorter } from './shortPosts/patterns'

const body = v.object({
  originalIdea: words(5000),
  currentContent: v.object({
    headline: words(500),
    script_content: words(10_000),
    caption: v.optional(words(5000), ''),
    why_it_matters: v.optional(words(1000), ''),
  }),
  userFeedback: v.pipe(words(2000), v.nonEmpty()),
  contentType,
  request_id: requestId,
})

/** Changes a post as its person wishes. */
export default edgeFunction(async (call) => {
  const { request_id, ...asked } = await readBody(call.request, body)
  const creator = await readCreator(call)
  return answerOnce(call, request_id, async () => {
    if (hasAI(creator)) return askForChange(creator, asked)
    if (!wantsShorter(asked.userFeedback)) return { error: 'Without AI a draft can only be made shorter' }
    const { headline, script_content, caption } = asked.currentContent
    return { refined: { headline, script_content: shortened(script_content), caption } }
  })
})
