import { createHash, randomUUID } from 'node:crypto'
import * as v from 'valibot'
import { job } from '~/backend/server/jobs/job'
import { findObject, saveObject } from '~/backend/server/storage/storedObject'
import { storedDetails } from '~/backend/server/storage/upload'

type File = {
  workspace_id: string
  from_address: string | null
  name: string
  type: string | null
  storage_path: string
}

const files = `
  select m.workspace_id, m.from_address, a.name, a.type, a.storage_path
  from mail_messages m join mail_attachments a on a.message_id = m.id
  where m.id = $1 and m.folder = 'inbox' and a.content_id is null
    and (a.type ~ '^(application/pdf|image/)|wordprocessing|msword' or a.name ~* '\\.(pdf|docx?|jpe?g|png)$')`

const largest = 50_000_000

/** Takes the files of a mail to the finance inbox: those that are there already stay as they are. */
export default job(v.object({ message_id: v.string() }), async ({ message_id }, { asService, backend }) => {
  for (const { workspace_id, from_address, name, type, storage_path } of await asService((sql) =>
    sql.query<File>(files, [message_id]),
  )) {
    const sent = await asService((sql) => findObject(sql, { bucket: 'mail_assets', name: storage_path }))
    if (sent.metadata.size === 0 || sent.metadata.size > largest) continue
    const stored = backend.files.read(sent.version, 0, sent.metadata.size - 1)
    const bytes = new Uint8Array(await new Response(stored).arrayBuffer())
    const hash = createHash('sha256').update(bytes).digest('hex')
    const mimeType = type ?? sent.metadata.mimetype
    const { version, size } = await backend.files.store(new Response(bytes).body!, largest)
    const path = `${workspace_id}/inbox/${randomUUID()}`
    const isNew = await asService(async (sql) => {
      const entered = await sql.query(
        `insert into finance_inbox_items (workspace_id, file_path, file_name, mime_type, content_hash, sender)
         values ($1, $2, $3, $4, $5, $6) on conflict do nothing returning id`,
        [workspace_id, path, name, mimeType, hash, from_address],
      )
      if (entered.length === 0) return false
      const metadata = storedDetails(mimeType, size, 'max-age=3600', version)
      const object = { owner_id: null, version, metadata, user_metadata: {} }
      await saveObject(sql, { bucket: 'transaction-attachments', name: path }, object, false)
      return true
    })
    if (!isNew) await backend.files.remove([version])
  }
})
