/*
 * Compares films by the restrictions in their row, and copies saved content into that row.
 */
import type { KindOfProject } from '~/backend/functions/create/projects/projectKinds'
import { filmKind, storedFilm } from '~/packages/core/templates/rules/filmParts'
import { noRestrictions } from '~/packages/core/templates/rules/filmRules'
import { withheld } from '~/packages/core/templates/rules/withheld'

type Film = { slides?: unknown; resolution?: { width?: number; height?: number } }

const video: KindOfProject = {
  table: 'video_projects',
  becomesTemplate: true,
  // Restrictions are laid over the defaults, so a film with none, or with only some, still has a
  // value for the rest.
  held: ({ restrictions }, before, after) =>
    withheld(storedFilm(before), storedFilm(after), filmKind({ ...noRestrictions, ...(restrictions as object) })),
  /** Rows of films hold what their newest version does, for whoever reads films from the table. */
  async storeContent(sql, id, content) {
    // Without a resolution the stored sizes stay. Even an empty list of slides makes the mode
    // 'slides', as only a missing or falsy value means 'timeline'.
    const { slides, resolution } = content as Film
    const { width, height } = resolution ?? {}
    await sql.query(
      `update video_projects set project_data = $2::jsonb, mode = $3, resolution_width = coalesce($4, resolution_width),
         resolution_height = coalesce($5, resolution_height), canvas_width = coalesce($4, canvas_width),
         canvas_height = coalesce($5, canvas_height) where id = $1`,
      [id, JSON.stringify(content), slides ? 'slides' : 'timeline', width, height],
    )
  },
}
export default video
