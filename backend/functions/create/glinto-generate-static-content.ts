import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { answerOnce, requestId } from '~/backend/server/functions/answerOnce'
import { askForCaption, hasAI, readCreator, ruled, words } from './shortPosts/coach'
import { plainDraft } from './shortPosts/patterns'

const body = v.object({
  /** For pictures, or for a film by what is said in it. */
  type: v.picklist(['caption', 'video_caption']),
  headline: v.optional(words(500), ''),
  whyItWorks: v.optional(words(1000), ''),
  quoteText: v.optional(words(2000), ''),
  quoteStyle: v.optional(words(20), ''),
  scriptContent: v.optional(words(10_000), ''),
  request_id: requestId,
})

/** Writes the caption of a post that is made already. Without AI it is a plain one, and says so. */
export default edgeFunction(async (call) => {
  const { request_id, type, ...about } = await readBody(call.request, body)
  const creator = await readCreator(call)
  return answerOnce(call, request_id, async () => {
    if (hasAI(creator)) return { ...(await askForCaption(creator, { ...about, kind: type })), is_plain: false }
    const { caption, hashtags } = plainDraft(about.quoteText || about.headline, 'static', creator)
    return { ...ruled(creator, { caption, hashtags }), is_plain: true }
  })
})
