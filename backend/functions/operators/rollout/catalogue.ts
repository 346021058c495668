/*
 * Goes through the given functions one after the other and writes a description, and if wanted an
 * AI summary, to the registry. The running build supplies both the description and the source text
 * that the provider reads. The counts it returns cover only these rows, so a caller working in
 * pieces has to add them up.
 */
import * as v from 'valibot'
import { askForJson } from '~/backend/functions/core/ai/askForJson'
import { providerFor } from '~/backend/functions/core/ai/provider'
import type { Backend } from '~/backend/server/backend'
import { presentBuild } from '~/backend/server/functions/versions/builds'

export type Catalogued = { catalogued: number; attempted: number; llm_summaries: number }
type Row = { function_slug: string; description: string | null }

/**
 * A blank summary or one over 600 characters doesn't fit this schema.
 */
const summary = v.object({ summary: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(600)) })
const task =
  'Say in one or two plain sentences what this function of a web server does, for whom, and what it changes. Answer as JSON: {"summary": "…"}.'

/** Records what each of these functions does: in the words of its source, and with a provider also in those of AI. */
export async function catalogue(backend: Backend, rows: Row[], withAi: boolean): Promise<Catalogued> {
  const { database } = backend
  const provider = withAi ? providerFor(null, database) : undefined
  const { functions, sources } = await presentBuild()
  const done: Catalogued = { catalogued: 0, attempted: 0, llm_summaries: 0 }
  for (const { function_slug: slug, description } of rows) {
    done.attempted += 1
    const built = functions.find((one) => one.slug === slug)
    // Only the first listed source is used. A function that the build doesn't have leaves an empty
    // text.
    const source = sources[built?.sources[0] ?? ''] ?? ''
    // Falling back on the stored description keeps the update below from wiping it.
    const about = built?.about ?? description
    // oxlint-disable-next-line no-await-in-loop -- the provider is not asked for all at once
    const told = provider && (await askForJson(provider, { task, data: source.slice(0, 12_000) }, summary))
    if (told) done.llm_summaries += 1
    // Of five rows where one has neither description nor summary, attempted is 5 and catalogued 4.
    // That row still gets its catalogued_at.
    if (about || told) done.catalogued += 1
    // oxlint-disable-next-line no-await-in-loop
    await database.query(
      `update edge_function_registry set description = $2, ai_summary = coalesce($3, ai_summary), catalogued_at = now()
       where function_slug = $1`,
      [slug, about, told?.summary ?? null],
    )
  }
  return done
}
