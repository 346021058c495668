/*
 * Writes a better description for one file of a brand by asking a language model. The body is
 * checked first, then membership in the workspace, and only then does the request count against
 * the person's limit. Where the workspace has no provider, the answer is the person's own text or
 * else a sentence made from name, class and tags, and isPlain tells such an answer from one of the
 * model.
 */
import * as v from 'valibot'
import { askForWords } from '~/backend/functions/core/ai/askForWords'
import { providerFor } from '~/backend/functions/core/ai/provider'
import { requireMember } from '~/backend/functions/essentials/flow/requireMember'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'

const words = (most: number) => v.pipe(v.string(), v.trim(), v.maxLength(most))
const request = v.object({
  action: v.literal('improve_description'),
  workspaceId: v.pipe(v.string(), v.uuid()),
  assetName: words(500),
  assetClass: words(100),
  currentDescription: v.optional(words(8000)),
  tags: v.optional(v.pipe(v.array(words(100)), v.maxLength(50)), []),
})

/**
 * Made once and shared by the requests that this module serves. It counts by person, so several
 * workspaces draw on the same allowance.
 */
const questionsOfPerson = limiter(20, 60_000)

const kinds: Record<string, string> = {
  logo: 'Logo',
  image: 'Picture',
  element: 'Drawing',
  video: 'Film',
  audio: 'Sound',
  motion_graphic: 'Animation',
  color_palette: 'Palette',
  color_combination: 'Colour combination',
  text: 'Text',
  font: 'Typeface',
}

/** What name, class and tags say by themselves. */
function plainDescription({ assetName, assetClass, tags }: v.InferOutput<typeof request>): string {
  // The tags mug and blue become ", about mug and blue"; without tags this part is left out.
  const about = tags.length > 0 ? `, about ${new Intl.ListFormat('en').format(tags)}` : ''
  return `${kinds[assetClass] ?? 'File'} “${assetName}”${about}.`
}

const task = `You describe the files of a company's brand, so that colleagues find them and people who cannot see them know what they show. Write one or two plain sentences in the language of the name and the description. Say nothing that does not follow from the facts. Answer only with the description.`

/** A better description for something of the brand. */
export default edgeFunction(async (call) => {
  const asked = await readBody(call.request, request)
  const userId = await requireMember(call, asked.workspaceId)
  if (!questionsOfPerson.take(userId)) throw new FunctionProblem(429, 'Too many questions. Wait a minute')
  const provider = providerFor(asked.workspaceId, call.backend.database)
  // Nothing that a person wrote is replaced by less.
  if (!provider) return { description: asked.currentDescription || plainDescription(asked), isPlain: true }
  const { assetName: name, assetClass, currentDescription: description, tags } = asked
  // JSON leaves out members that are undefined, so a class that kinds does not know, or a missing
  // description, is simply not among the facts.
  const messages = [
    { role: 'system' as const, content: task },
    { role: 'user' as const, content: JSON.stringify({ name, kind: kinds[assetClass], description, tags }) },
  ]
  return { description: (await askForWords(provider, messages, 300, call.request.signal)).trim(), isPlain: false }
})
