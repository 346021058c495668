import * as v from 'valibot'
import { providerOf } from '~/backend/functions/core/ai/provider'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { askForMenu } from './guests/readMenu'
import { requireShop } from './guests/requireShop'

const picture = v.pipe(v.string(), v.regex(/^data:image\/(png|jpeg|webp|gif);base64,/), v.maxLength(8_000_000))
const body = v.object({ images: v.pipe(v.array(picture), v.minLength(1), v.maxLength(10)) })

/** Reads photos of a printed menu, which takes an AI provider. */
export default edgeFunction(async (call) => {
  const { images } = await readBody(call.request, body)
  await requireShop(call)
  const provider = await providerOf(call)
  if (!provider)
    throw new FunctionProblem(503, 'Reading photos is not connected here. Import a web address, or type the items')
  const parts = images.map((url) => ({ type: 'image_url' as const, image_url: { url, detail: 'high' as const } }))
  return askForMenu(provider, parts)
})
