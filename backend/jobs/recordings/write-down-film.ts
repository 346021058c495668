import * as v from 'valibot'
import { providerFor } from '~/backend/functions/core/ai/provider'
import { writeDown } from '~/backend/functions/meetings/notes/writeDown'
import { job } from '~/backend/server/jobs/job'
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

/** Writes down what is said in a film, word by word. Whoever asked reads on its page how that went. */
export default job(v.object({ id: v.string() }), async ({ id }, call) => {
  const end = (found: { status?: string; problem?: string; transcript?: string; words?: unknown }) =>
    call.finish(async (sql) => {
      await sql.query(
        `update social_recordings set status = $2, problem = $3, transcript = coalesce($4, transcript),
           transcript_words = coalesce($5::jsonb, transcript_words) where id = $1`,
        [
          id,
          found.status ?? null,
          found.problem ?? null,
          found.transcript ?? null,
          found.words && JSON.stringify(found.words),
        ].map((value) => value ?? null),
      )
    })
  const read = 'select workspace_id, creator_id, storage_path from social_recordings where id = $1'
  const [film] = await call.asService((sql) => sql.query<Film>(read, [id]))
  if (!film) return
  const provider = providerFor(film.workspace_id, call.backend.database)
  if (!provider) return end({ problem: 'not connected' })
  const name = film.storage_path ?? ''
  // Whoever names the file of somebody else hears nothing of it.
  if (!name.startsWith(`${film.creator_id}/social_recordings/${id}/`)) return end({ problem: 'no file' })
  try {
    const file = await call.asService((sql) => findObject(sql, { bucket: 'recordings', name }))
    const heard = await writeDown(file, call.backend.files, provider)
    if (!heard?.text.trim()) return await end({ problem: 'no speech' })
    const status = isDoubtful(heard.words) ? 'needs_review' : 'transcribed'
    return await end({ status, transcript: heard.text.trim(), words: heard.words })
  } catch (error) {
    console.warn('[recordings] Nothing was written down:', error)
    return end({ problem: 'failed' })
  }
})
