/*
 * Describes documents, which save page settings and a word count beside their content.
 */
import type { KindOfProject } from '~/backend/functions/create/projects/projectKinds'

const document: KindOfProject = {
  table: 'workspace_document_projects',
  otherNames: ['doc'],
  isPersonal: true,
  contentColumns: ['content'],
  becomesTemplate: true,
  // Values left out keep what is stored, so null can't clear them, while a count of 0 is written.
  async store(sql, { id, page_settings, word_count }) {
    await sql.query(
      `update workspace_document_projects set page_settings = coalesce($2::jsonb, page_settings),
         word_count = coalesce($3, word_count) where id = $1`,
      [id, page_settings && JSON.stringify(page_settings), word_count],
    )
  },
}
export default document
