import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { readContentFile } from './designFiles'
import { findProject } from './projectRow'

type Film = { slides?: unknown; resolution?: { width?: number; height?: number } }

/** What was uploaded for a film; undefined for projects of other kinds. */
export async function readFilm(call: FunctionCall, id: string, key: string): Promise<Film | undefined> {
  const project = await call.asCaller((sql) => findProject(sql, id))
  if (project.kind !== 'video') return undefined
  const content = await readContentFile(call, project, key)
  if (!content) throw new FunctionProblem(400, 'The content is not stored')
  return JSON.parse(content) as Film
}

/** Rows of films hold what their newest version does, for whoever reads films from the table. */
export async function storeFilm(sql: Sql, id: string, film: Film): Promise<void> {
  const { width, height } = film.resolution ?? {}
  await sql.query(
    `update video_projects set project_data = $2::jsonb, mode = $3, resolution_width = coalesce($4, resolution_width),
       resolution_height = coalesce($5, resolution_height), canvas_width = coalesce($4, canvas_width),
       canvas_height = coalesce($5, canvas_height) where id = $1`,
    [id, JSON.stringify(film), film.slides ? 'slides' : 'timeline', width, height],
  )
}
