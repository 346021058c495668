import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { answerOnce, requestId } from '~/backend/server/functions/answerOnce'
import { askForPost, contentType, hasAI, readCreator, ruled, words } from './shortPosts/coach'
import { plainDraft } from './shortPosts/patterns'

const body = v.object({
  idea: v.pipe(words(5000), v.nonEmpty()),
  preferredType: contentType,
  request_id: requestId,
})

/** Writes a post from somebody's words, and stores nothing. Without AI it comes from patterns, and says so. */
export default edgeFunction(async (call) => {
  const { idea, preferredType, request_id } = await readBody(call.request, body)
  const creator = await readCreator(call)
  return answerOnce(call, request_id, async () => {
    const suggestion = hasAI(creator)
      ? await askForPost(creator, { idea, content_type: preferredType })
      : ruled(creator, plainDraft(idea, preferredType, creator))
    return { suggestion: { ...suggestion, content_type: preferredType }, is_plain: !hasAI(creator) }
  })
})
