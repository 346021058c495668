import { createHash, randomBytes } from 'node:crypto'
import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import type { Limiter } from '~/backend/server/limiter'
import { allowLong } from '~/backend/server/readText'
import type { Json } from '~/packages/db/database.types'
import type { EnvelopeField, EnvelopePage } from '~/packages/core/signing/envelopeFields'

const hashOf = (secret: string) => createHash('sha256').update(secret).digest('hex')

/** One person's signing by a link, with the version of the document that they have before them. */
export type Entry = {
  id: string
  powerform_id: string
  workspace_id: string
  status: string
  signer_name: string
  signer_email: string
  answers: Record<string, string> | null
  access_link: string
  landing_page_settings: Json
  description: string | null
  document: string
  fields: EnvelopeField[]
  pdf_url: string
  pdf_pages: EnvelopePage[]
  document_hash: string
  workspace: string
  country: string | null
}

const read = `
  select s.id, s.powerform_id, s.workspace_id, s.status, s.signer_name, s.signer_email, s.answers, f.access_link, f.landing_page_settings,
    f.description, v.name as document, v.fields, v.pdf_url, v.pdf_pages, v.document_hash,
    coalesce(nullif(w.settings ->> 'branding_company_name', ''), w.name) as workspace, internal.country_of(w.id) as country
  from inkvalor_powerform_submissions s join inkvalor_powerforms f on f.id = s.powerform_id join sign_link_versions v on v.id = s.version_id
    join workspaces w on w.id = s.workspace_id
  where s.id = $1`

export async function readEntry(sql: Sql, id: string): Promise<Entry> {
  const [entry] = await sql.query<Entry>(read, [id])
  if (!entry) throw new FunctionProblem(404, 'This entry no longer exists, or you do not have access')
  return entry
}

/** What a browser gets once its visitor has confirmed their address. The database keeps only the hash. */
export async function newVisit(sql: Sql, entryId: string): Promise<string> {
  const secret = randomBytes(24).toString('base64url')
  await sql.query('insert into internal.sign_link_visits (secret_hash, submission_id) values ($1, $2)', [
    hashOf(secret),
    entryId,
  ])
  return secret
}

/** The entry that the secret of a browser opens, if it still does. */
export async function findVisit(sql: Sql, secret: string | null | undefined): Promise<string | undefined> {
  if (!secret) return undefined
  const [found] = await sql.query<{ id: string | null }>('select internal.find_sign_link_visit($1) as id', [
    hashOf(secret),
  ])
  return found?.id ?? undefined
}

/** The entry behind a request of whoever has confirmed their address. All others are refused. */
export async function openVisit(call: FunctionCall, secret: string | null, tries: Limiter): Promise<Entry> {
  const entry = await call.asService(async (sql) => {
    const id = await findVisit(sql, secret)
    return id && readEntry(sql, id)
  })
  if (!entry) throw new FunctionProblem(401, 'Confirm your email address first')
  if (!tries.take(`${entry.id} ${call.from}`)) throw new FunctionProblem(429, 'Too many requests. Wait a minute')
  allowLong(call.request)
  return entry
}

/** Where all papers of an entry lie. Who sees the entry reads them, and nobody replaces them. */
export const entryFolder = ({ workspace_id, id }: Pick<Entry, 'workspace_id' | 'id'>) =>
  `${workspace_id}/inkvalor_powerform_submissions/${id}/sealed/`

export const attachedTo = (entry: Pick<Entry, 'workspace_id' | 'id'>) => `${entryFolder(entry)}attached/`

export const noteEntry = (sql: Sql, call: FunctionCall, entryId: string, kind: string, words: string) =>
  sql.query('select internal.note_sign_link($1, $2, $3, $4, $5)', [
    entryId,
    kind,
    words,
    call.from,
    call.request.headers.get('user-agent'),
  ])
