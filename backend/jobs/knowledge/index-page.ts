import * as v from 'valibot'
import { job } from '~/backend/server/jobs/job'
import { extractBlocksText } from '~/packages/core/knowledge/extractBlocksText'

/** Reads what stands in a page of the wiki, for the search, and has the AI read it again. */
export default job(v.object({ page_id: v.string() }), async ({ page_id }, { finish }) => {
  await finish(async (sql) => {
    const blocks = await sql.query('select * from internal.blocks_in_order($1)', [page_id])
    const text = extractBlocksText(blocks)
    const [changed] = await sql.query(
      'update pages set plain_text = $2 where id = $1 and plain_text is distinct from $2 returning id',
      [page_id, text],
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
