import * as v from 'valibot'
import { providerFor } from '~/backend/functions/core/ai/provider'
import { writeDown } from '~/backend/functions/meetings/notes/writeDown'
import { job, type JobCall } from '~/backend/server/jobs/job'
import { findObject } from '~/backend/server/storage/storedObject'

type Film = { workspace_id: string; creator_id: string | null; storage_path: string | null }

/** Below this the provider itself is not sure of a word. */
const sure = 0.5
/** So many of such words, and somebody has to look at them. */
const mostDoubtful = 0.08

const isDoubtful = (words: { confidence?: number | null }[]) => {
  const judged = words.filter(({ confidence }) => typeof confidence === 'number')
  return judged.filter(({ confidence }) => confidence! < sure).length > judged.length * mostDoubtful
}

type Found = { status: string | null; problem: string | null; transcript?: string; words?: unknown }

const missing = (problem: string): Found => ({ status: null, problem })

async function hear(id: string, film: Film, { asService, backend }: JobCall): Promise<Found> {
  const provider = providerFor(film.workspace_id, backend.database)
  if (!provider) return missing('not connected')
  const name = film.storage_path ?? ''
  // Whoever names the file of somebody else hears nothing of it.
  if (!name.startsWith(`${film.creator_id}/social_recordings/${id}/`)) return missing('no file')
  const file = await asService((sql) => findObject(sql, { bucket: 'recordings', name }))
  const heard = await writeDown(file, backend.files, provider)
  if (!heard?.text.trim()) return missing('no speech')
  const status = isDoubtful(heard.words) ? 'needs_review' : 'transcribed'
  return { status, problem: null, transcript: heard.text.trim(), words: heard.words }
}

const keep = `
  update social_recordings set status = $2, problem = $3, transcript = coalesce($4, transcript),
    transcript_words = coalesce($5::jsonb, transcript_words) where id = $1`

/** Writes down what is said in a film, word by word. Whoever asked reads on its page how that went. */
export default job(v.object({ id: v.string() }), async ({ id }, call) => {
  const read = 'select workspace_id, creator_id, storage_path from social_recordings where id = $1'
  const [film] = await call.asService((sql) => sql.query<Film>(read, [id]))
  if (!film) return
  const { status, problem, transcript, words } = await hear(id, film, call).catch((error: unknown) => {
    console.warn('[recordings] Nothing was written down:', error)
    return missing('failed')
  })
  await call.finish((sql) =>
    sql.query(keep, [id, status, problem, transcript ?? null, words ? JSON.stringify(words) : null]),
  )
})
