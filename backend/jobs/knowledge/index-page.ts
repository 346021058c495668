import * as v from 'valibot'
import { job } from '~/backend/server/jobs/job'
import { extractBlocksText } from '~/packages/core/knowledge/extractBlocksText'
import { tellOfPage } from './mentions/tellOfPage'

type Page = Parameters<typeof tellOfPage>[1] & { is_open: boolean }

/** Reads what stands in a page of the wiki: for the search, for the AI, and for those whom it mentions. */
export default job(v.object({ page_id: v.string() }), async ({ page_id }, { finish }) => {
  await finish(async (sql) => {
    const [page] = await sql.query<Page>(
      `select id, workspace_id, title, mentioned, deleted_at is null and status is distinct from 'draft' as is_open from pages where id = $1`,
      [page_id],
    )
    if (!page) return
    const blocks = await sql.query('select * from internal.blocks_in_order($1)', [page_id])
    const text = extractBlocksText(blocks)
    const mentioned = page.is_open ? await tellOfPage(sql, page) : page.mentioned
    const [changed] = await sql.query(
      `update pages set plain_text = $2, mentioned = $3 where id = $1 and (plain_text, mentioned) is distinct from ($2, $3::jsonb) returning id`,
      [page_id, text, mentioned],
    )
    // Who has taken a page out of Knowledge wants it to stay out.
    if (changed)
      await sql.query(
        `update rag_indexed_documents set status = 'processing', last_synced_at = now()
         where entity_type = 'knowledge_page' and entity_id = $1`,
        [page_id],
      )
  })
})
