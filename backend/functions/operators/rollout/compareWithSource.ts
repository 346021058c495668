import { createHash } from 'node:crypto'
import { readFile } from 'node:fs/promises'
import type { Backend } from '~/backend/server/backend'
import { keptBuild, type Build } from '~/backend/server/functions/versions/builds'

type Running = { build: string; source_hash: string; matches_source: boolean | null }

const read = `
  select v.build, v.source_hash, r.matches_source
  from edge_function_registry r join edge_function_versions v
    on v.function_slug = r.function_slug and v.version_number = coalesce(r.chosen_version, r.current_version)
  where r.function_slug = $1`

/** Many functions run from one build, which is read once for all of them. */
let last: { build: string; content: Promise<Build> } | undefined
function readBuild(backend: Backend, build: string): Promise<Build> {
  if (last?.build === build) return last.content
  const content = keptBuild(backend, build)
  last = { build, content }
  // The next one tries again.
  content.catch(() => (last = undefined))
  return content
}

/** The hash of the files as they stand here now, worked out as the build does. Null where this copy came without them. */
async function hashOfSources(paths: string[]): Promise<string | null> {
  try {
    const texts = await Promise.all(paths.map(async (path) => path + (await readFile(path, 'utf8'))))
    return createHash('sha256').update(texts.join()).digest('hex')
  } catch {
    return null
  }
}

/** Whether what answers for a function was made from its source as it is now. Null: there is none here to compare with. */
export async function compareWithSource(backend: Backend, slug: string): Promise<{ matches: boolean | null }> {
  const { database } = backend
  const [running] = await database.query<Running>(read, [slug])
  if (!running) return { matches: null }
  const { functions } = await readBuild(backend, running.build)
  const now = await hashOfSources(functions.find((one) => one.slug === slug)?.sources ?? ['-'])
  const matches = now === null ? null : now === running.source_hash
  await database.query('update edge_function_registry set matches_source = $2 where function_slug = $1', [
    slug,
    matches,
  ])
  if (matches) await database.query(`select internal.end_risk($1, 'source')`, [slug])
  if (matches === false) {
    await database.query(`select internal.note_risk($1, 'source', 'low', 'What runs was made from another source')`, [
      slug,
    ])
    if (running.matches_source !== false)
      await database.query(
        `insert into edge_function_audit_log (function_slug, event, severity) values ($1, 'drift_found', 'warning')`,
        [slug],
      )
  }
  return { matches }
}
