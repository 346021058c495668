import * as v from 'valibot'
import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'

/** What the tables of all kinds of projects have in common; the rest of a row passes through unread. */
export type ProjectRow = {
  id: string
  workspace_id: string
  name: string
  kind: string
  /** The table of the row. Its name comes from the database, never from a request. */
  stored_in: string
  content_storage_key: string | null
  current_version: number | null
  thumbnail_url: string | null
  project_type: string | null
  created_by: string | null
  created_at: string
  last_opened_at?: string | null
  canvas_width?: number | null
  canvas_height?: number | null
  /** Of designs: a template is one that others begin from. */
  book_type?: string | null
  status?: string | null
  /** From which template a design began. */
  source_template_id?: string | null
  /** A template that only the system has changed so far. */
  is_unedited?: boolean
  /** What its template says about handing it out. */
  template_rules?: Partial<Record<string, unknown>> | null
  /** Of films: the file that people outside see. */
  shared_film?: string | null
  /** Of documents: their paper, and what a template fixes of their look. */
  page_settings?: { size?: string; orientation?: string } | null
  /** Their Word file, whose text is stored once somebody opens them. */
  import_storage_key?: string | null
  restrictions?: unknown
  /** What it holds, under the name that its kind has for it, until the first save puts that into a file. */
  content?: unknown
  pages_json?: unknown
  data?: unknown
  project_data?: unknown
}

export const contentInRow = ({ content, pages_json, data, project_data }: ProjectRow): unknown =>
  content ?? pages_json ?? data ?? project_data

/** Where the file lies of which nobody has made pages yet. */
export function waitingFile(content: unknown): string | undefined {
  const { storageKey } = Object(Object(Object(content).designMetadata).pending_import)
  return typeof storageKey === 'string' ? storageKey : undefined
}

export const projectId = v.pipe(v.string(), v.uuid())
export const projectName = v.pipe(v.string(), v.trim(), v.minLength(1), v.maxLength(500))
export const pageLength = v.optional(v.pipe(v.number(), v.minValue(1), v.maxValue(200_000)))
export const isProjectId = (id: string | null): id is string => v.is(projectId, id)

export const noProject = () => new FunctionProblem(404, 'This project no longer exists')

/** A row without the copy that workbooks and films keep of what lies in their file: most requests want none of it. */
const lean = `to_jsonb(jsonb_populate_record(p, case when content_storage_key is null then '{}' else '{"data": null, "project_data": null}' end::jsonb))`

/** Whoever may not open a project learns as little as if there were none. */
export async function findProject(sql: Sql, id: string | null): Promise<ProjectRow> {
  const [place] = isProjectId(id)
    ? await sql.query<{ kind: string; stored_in: string }>(
        'select kind, stored_in from studio_projects where id = $1',
        [id],
      )
    : []
  if (!place) throw noProject()
  // As JSON, in which the sizes of a page are numbers.
  const [found] = await sql.query<{ row: ProjectRow }>(
    `select ${lean} as row from ${place.stored_in} p where id = $1`,
    [id],
  )
  if (!found) throw noProject()
  return { ...found.row, ...place }
}

/** The same for whoever may change it, and nobody else can meanwhile. */
export async function lockProject(sql: Sql, id: string): Promise<ProjectRow> {
  const { stored_in, kind } = await findProject(sql, id)
  const [found] = await sql.query<{ row: ProjectRow }>(
    `select ${lean} as row from ${stored_in} p where id = $1 for update`,
    [id],
  )
  if (!found) throw new FunctionProblem(403, 'You may not change this project')
  return { ...found.row, stored_in, kind }
}
