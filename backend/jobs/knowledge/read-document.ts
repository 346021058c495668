import * as v from 'valibot'
import { askProvider, providerFor, type Provider } from '~/backend/functions/core/ai/provider'
import type { Sql } from '~/backend/server/database/database'
import { job, type JobCall } from '~/backend/server/jobs/job'
import { findObject } from '~/backend/server/storage/storedObject'
import { extractBlocksText } from '~/packages/core/knowledge/extractBlocksText'
import { cutPassages } from './reading/cutPassages'
import { readAside } from './reading/readAside'
import { UnreadableFile } from './reading/unreadableFile'

type Document = {
  id: string
  workspace_id: string
  entity_type: string
  entity_id: string
  title: string
  bucket: string
  name: string | null
}
type Problem = { extraction_error: string; extraction_error_code?: string }

async function readFile(
  { bucket, name, title, workspace_id }: Document,
  { asService, backend }: JobCall,
): Promise<string | Problem> {
  const file = name && (await asService((sql) => findObject(sql, { bucket, name })).catch(() => undefined))
  if (!file) return { extraction_error: 'This file no longer exists', extraction_error_code: 'FILE_MISSING' }
  const { size, mimetype } = file.metadata
  if (size === 0) return ''
  const bytes = new Uint8Array(await new Response(backend.files.read(file.version, 0, size - 1)).arrayBuffer())
  try {
    if (/^(audio|video)\//.test(mimetype))
      return await transcribe(bytes, mimetype, providerFor(workspace_id, backend.database))
    return await readAside(bytes, mimetype, title)
  } catch (error) {
    if (error instanceof UnreadableFile) return { extraction_error: error.message }
    throw error
  }
}

/** What is said in a recording, where an AI provider is connected. */
async function transcribe(bytes: Uint8Array<ArrayBuffer>, type: string, provider?: Provider): Promise<string> {
  if (!provider) return ''
  const audio = `data:${type};base64,${Buffer.from(bytes).toString('base64')}`
  const answer = await askProvider(provider, '/v1/stt/transcribe', { body: { audio } })
  const { text } = v.parse(v.object({ text: v.string() }), answer.ok ? await answer.json() : {})
  return text
}

async function readPage(sql: Sql, pageId: string): Promise<string> {
  const blocks = await sql.query('select * from internal.blocks_in_order($1)', [pageId])
  return extractBlocksText(blocks)
}

/** What was said in a recording, as people corrected it. */
async function readRecording(sql: Sql, id: string): Promise<string> {
  const read = 'select coalesce(edited_text, text) as text from notetaker_transcriptions where id = $1'
  const [recording] = await sql.query<{ text: string | null }>(read, [id])
  return recording?.text ?? ''
}

const ownTexts: Record<string, (sql: Sql, id: string) => Promise<string>> = {
  knowledge_page: readPage,
  transcription: readRecording,
}

/** Reads what stands in a document, and puts it into passages that a search finds. */
export default job(v.object({ id: v.string() }), async ({ id }, call) => {
  const [document] = await call.asService((sql) =>
    sql.query<Document>(
      `select id, workspace_id, entity_type, entity_id, title, f.bucket, f.name from rag_indexed_documents d, document_file(d) f where id = $1`,
      [id],
    ),
  )
  if (!document) return
  const readOwn = ownTexts[document.entity_type]
  const text = readOwn
    ? await call.asService((sql) => readOwn(sql, document.entity_id))
    : await readFile(document, call)
  if (typeof text !== 'string') {
    const note = `update rag_indexed_documents set status = 'error', metadata = metadata || $2::jsonb where id = $1`
    await call.finish(async (sql) => {
      // What stood in the file before this one is no answer any more.
      await sql.query('delete from kb_passages where document_id = $1', [id])
      await sql.query(note, [id, JSON.stringify(text)])
    })
    return
  }
  await call.asService((sql) =>
    sql.query(`update rag_indexed_documents set metadata = metadata || '{"extracted":true}' where id = $1`, [id]),
  )
  const passages = cutPassages(text)
  await call.finish(async (sql) => {
    await sql.query('delete from kb_passages where document_id = $1', [id])
    await sql.query(
      `insert into kb_passages (workspace_id, document_id, place, body)
       select workspace_id, id, place, body from rag_indexed_documents, unnest($2::text[]) with ordinality passage (body, place) where id = $1`,
      [id, passages],
    )
    await sql.query(
      `update rag_indexed_documents set status = $2, rag_document_id = case when $2 = 'indexed' then id::text end,
         indexed_at = now(), last_synced_at = now() where id = $1`,
      [id, passages.length > 0 ? 'indexed' : 'empty'],
    )
  })
})
