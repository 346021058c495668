import * as v from 'valibot'
import { job } from '~/backend/server/jobs/job'
import { type MarkedText, renameMentions } from './mentions/renameMentions'

/** Gives a page its present name wherever others mention it. That of a page that is not for everybody stays unsaid. */
export default job(v.object({ page_id: v.string() }), async ({ page_id }, { finish }) => {
  await finish(async (sql) => {
    const blocks = await sql.query<{ id: string; content: MarkedText; title: string }>(
      `select b.id, b.content, p.title from pages p join page_backlinks l on l.target_page_id = p.id join blocks b on b.page_id = l.source_page_id
       where p.id = $1 and p.title <> '' and p.deleted_at is null and p.is_restricted is not true and p.status is distinct from 'draft'
         and (p.folder_id in (select limited_folders(p.workspace_id))) is not true
         and b.content @? format('$.marks[*] ? (@.link == "%s")', p.id)::jsonpath
       for update of b`,
      [page_id],
    )
    for (const { id, content, title } of blocks) {
      const renamed = renameMentions(content, page_id, title)
      if (renamed.text !== content.text)
        await sql.query('update blocks set content = $2, writer = null where id = $1', [id, renamed])
    }
  })
})
