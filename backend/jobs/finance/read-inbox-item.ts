import { providerFor } from '~/backend/functions/core/ai/provider'
import * as v from 'valibot'
import { readBill } from '~/backend/functions/finance/reading/readBill'
import { readAside } from '~/backend/jobs/knowledge/reading/readAside'
import { UnreadableFile } from '~/backend/jobs/knowledge/reading/unreadableFile'
import { job, type JobCall } from '~/backend/server/jobs/job'
import { findObject } from '~/backend/server/storage/storedObject'

type Item = { workspace_id: string; file_path: string; file_name: string; suppliers: string[]; currency: string }

const read = `
  select workspace_id, file_path, file_name, array(select name from suppliers s where s.workspace_id = i.workspace_id) as suppliers,
    coalesce(internal.books_currency(workspace_id, entity_id), internal.base_currency(workspace_id)) as currency
  from finance_inbox_items i where id = $1 and status = 'processing'`

/** The words of a file. A photo or a scan has none, and waits for somebody who reads it. */
async function wordsOf({ file_path, file_name }: Item, { asService, backend }: JobCall): Promise<string> {
  const place = { bucket: 'transaction-attachments', name: file_path }
  const file = await asService((sql) => findObject(sql, place)).catch(() => undefined)
  if (!file || file.metadata.size === 0 || file.metadata.mimetype.startsWith('image/')) return ''
  const stored = backend.files.read(file.version, 0, file.metadata.size - 1)
  const bytes = new Uint8Array(await new Response(stored).arrayBuffer())
  return readAside(bytes, file.metadata.mimetype, file_name).catch((error: unknown) => {
    if (error instanceof UnreadableFile) return ''
    throw error
  })
}

/** Reads the paper of a supplier in the finance inbox. The database says whether that is enough for a bill. */
export default job(v.object({ item_id: v.string() }), async ({ item_id }, call) => {
  const [item] = await call.asService((sql) => sql.query<Item>(read, [item_id]))
  if (!item) return
  const words = await wordsOf(item, call)
  const fields = words.trim()
    ? await readBill(words, item.suppliers, item.currency, providerFor(item.workspace_id, call.backend.database))
    : {}
  await call.finish((sql) =>
    sql.query(`update finance_inbox_items set status = 'ready', fields = $2 where id = $1 and status = 'processing'`, [
      item_id,
      JSON.stringify(fields),
    ]),
  )
})
