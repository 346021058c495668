/*
 * Suggests tags for a group of files at once, each with the files that lack it. `suggestTags`
 * reads the files and the known tags as the caller, then leaves the work either to `nameTags` or
 * to a provider. Both ways give the same shape, and `source` tells them apart. The limit on
 * questions applies only where a provider is asked.
 */
import { jsonIn } from '~/packages/core/ai/jsonIn'
import * as v from 'valibot'
import { askForWords } from '~/backend/functions/core/ai/askForWords'
import { providerFor, type Provider } from '~/backend/functions/core/ai/provider'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import { nameTags, type TaggedFile, type TagSuggestion } from './nameTags'

const questionsOfPerson = limiter(20, 60_000)

/**
 * One entry that breaks a rule, such as a blank tag or a confidence of 1.2, makes the whole list
 * invalid.
 */
const answered = v.array(
  v.object({
    tag: v.pipe(v.string(), v.trim(), v.minLength(1), v.maxLength(100)),
    files: v.array(v.number()),
    confidence: v.pipe(v.number(), v.minValue(0), v.maxValue(1)),
  }),
)

const task = `You file the pictures and documents of a company. For the files below suggest tags of one or two lower-case words, in the language of their names. Prefer the known tags. Answer only with JSON: [{"tag": "…", "files": [numbers of the files that it fits], "confidence": 0 to 1}], at most 20 of them.`

async function askForTags(provider: Provider, files: TaggedFile[], known: string[], signal: AbortSignal) {
  // Files are numbered by their place in `files`, and the answer is read back by the same places.
  const facts = { known, files: files.map(({ name, tags }, index) => ({ number: index, name, tags })) }
  const messages = [
    { role: 'system' as const, content: task },
    { role: 'user' as const, content: JSON.stringify(facts) },
  ]
  const content = await askForWords(provider, messages, 2000, signal)
  // Parsing within the schema makes broken JSON end in the same 502 as JSON of the wrong shape.
  const { success, output } = v.safeParse(v.pipe(v.string(), v.parseJson(), answered), jsonIn(content, ['[', ']']))
  if (!success) throw new FunctionProblem(502, 'The answer of the AI provider could not be read')
  return output.flatMap(({ tag, files: places, confidence }): TagSuggestion[] => {
    const has = (file: TaggedFile) => file.tags.some((one) => one.toLowerCase() === tag.toLowerCase())
    // The set drops numbers named twice. With five files, number 9 finds none and is skipped, as
    // is a file that has the tag in other letter case.
    const assetIds = [...new Set(places)].flatMap((place) => {
      const file = files[place]
      return file && !has(file) ? file.id : []
    })
    // A tag that no file is left for is not offered.
    return assetIds.length > 0 ? [{ name: tag, assetIds, confidence }] : []
  })
}

/** Tags for some files that the caller sees: by an AI provider, or without one by the words in their names. */
export async function suggestTags(call: FunctionCall, workspaceId: string, assetIds: string[]) {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  // Ids that are deleted, of another workspace or not visible to the caller are simply missing
  // from the result.
  const [files, known] = await call.asCaller(async (sql) => [
    await sql.query<TaggedFile>(
      `select id, name, coalesce(tags, '{}') as tags from assets where workspace_id = $1 and id = any ($2) and state <> 'deleted'`,
      [workspaceId, assetIds],
    ),
    await sql.query<{ name: string }>('select name from workspace_tags where workspace_id = $1', [workspaceId]),
  ])
  const names = known.map(({ name }) => name)
  const provider = providerFor(workspaceId, call.backend.database)
  if (!provider) return { suggestions: nameTags(files, names), source: 'names' }
  if (!questionsOfPerson.take(call.userId)) throw new FunctionProblem(429, 'Too many questions. Wait a minute')
  return { suggestions: await askForTags(provider, files, names, call.request.signal), source: 'ai' }
}
