import * as v from 'valibot'
import { providerFor } from '~/backend/functions/core/ai/provider'
import { wishForDocuments, writeDocuments } from '~/backend/functions/knowledge/documents/writeDocuments'
import { blockChanges } from '~/backend/functions/knowledge/sources/blockChanges'
import { job, type JobCall } from '~/backend/server/jobs/job'

const order = v.object({ id: v.string(), user_id: v.string(), workspace_id: v.string(), wish: wishForDocuments })

/** Writes business documents as new drafts in the wiki. What somebody has edited since an earlier run stays as it is. */
export default job(order, async (wanted, call) => {
  try {
    await write(wanted, call)
  } catch (error) {
    // Somebody waits for it, and can ask again at once: no later try could tell them.
    console.error('[documents]', error)
    await call.finish((sql) =>
      sql.query(`update background_jobs set status = 'failed', progress = null where id = $1`, [wanted.id]),
    )
  }
})

async function write(
  { id, user_id, workspace_id, wish }: v.InferOutput<typeof order>,
  { asService, finish, backend }: JobCall,
) {
  const provider = providerFor(workspace_id, backend.database)
  const documents = await writeDocuments(wish, provider, (done) =>
    asService((sql) =>
      sql.query('update background_jobs set progress = $2 where id = $1', [id, Math.round(done * 95)]),
    ),
  )
  await finish(async (sql) => {
    const [folder] = await sql.query<{ id: string }>(
      `insert into knowledge_folders (workspace_id, name, icon, created_by) values ($1, $2, '📑', $3) returning id`,
      [workspace_id, `Business documents, ${new Date().toISOString().slice(0, 10)}`, user_id],
    )
    const pages: { id: string; title: string }[] = []
    for (const { name, blocks } of documents) {
      const [page] = await sql.query<{ id: string; title: string }>(
        `insert into pages (workspace_id, title, icon, status, folder_id, owner_id, created_by) values ($1, $2, '📄', 'draft', $3, $4, $4) returning id, title`,
        [workspace_id, name, folder!.id, user_id],
      )
      await sql.query('select write_blocks($1, $2, $3)', [page!.id, JSON.stringify(blockChanges(blocks)), id])
      pages.push(page!)
    }
    // What is known now is no setup yet, but the way to one is shorter.
    await sql.query(
      `update workspaces set settings = merged_settings(settings, '{"brain_setup": {"documentSetupStatus": "quick-pack"}}')
       where id = $1 and settings -> 'brain_setup' ->> 'documentSetupStatus' is null`,
      [workspace_id],
    )
    const result = { pages, folder: folder!.id, isPlain: !provider }
    await sql.query(
      `update background_jobs set status = 'done', progress = 100, result = $2, href = $3 where id = $1`,
      [id, result, `/intelligence/wiki?folder=${folder!.id}`],
    )
  })
}
