/*
 * Compares two states of a design by its template's rules, and keeps the link from its row to that
 * template.
 */
import type { KindOfProject } from '~/backend/functions/create/projects/projectKinds'
import { designKind, type StoredDesign } from '~/packages/core/templates/rules/storedDesign'
import { withheld } from '~/packages/core/templates/rules/withheld'

/** Designs, presentations and whiteboards. */
const design: KindOfProject = {
  table: 'workspace_design_projects',
  contentColumns: ['content', 'pages_json'],
  hasPages: true,
  becomesTemplate: true,
  held: (_, before, after, more) => {
    const [former, next] = [before ?? {}, after ?? {}] as [StoredDesign, StoredDesign]
    return withheld(former, next, designKind(former, next, more))
  },
  async store(sql, { id, source_template_id }) {
    // One of another workspace began it, which has no say here.
    if (source_template_id) {
      // A template from elsewhere that is not in the catalogue matches no row, so the link stays
      // as it was, without an error.
      await sql.query(
        `update workspace_design_projects p set source_template_id = t.id from design_templates t
         where p.id = $1 and t.id = $2 and p.source_template_id is distinct from t.id
           and (t.workspace_id = p.workspace_id or in_catalogue(t.scope, t.status, t.workspace_id))`,
        [id, source_template_id],
      )
    }
    // Only an explicit null clears the link; undefined skips both queries. Rows that are templates
    // themselves keep theirs.
    if (source_template_id === null) {
      await sql.query(
        `update workspace_design_projects set source_template_id = null
         where id = $1 and book_type is distinct from 'template'`,
        [id],
      )
    }
  },
}
export default design
