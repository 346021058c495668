import * as v from 'valibot'
import { job } from '~/backend/server/jobs/job'
import { copyFiles } from '~/backend/server/storage/copyFiles'
import { service } from '~/backend/server/database/database'

const payload = v.object({ workspace_id: v.string(), source: v.string(), copy: v.string() })

/** Gives the copy of a page its own pictures, which stay when the first page goes. */
export default job(payload, async ({ workspace_id, source, copy }, { asService, backend }) => {
  const folder = (page: string) => `${workspace_id}/pages/${page}/`
  const files = await asService((sql) =>
    sql.query<{ name: string }>(
      `select name from storage.objects o where bucket_id = 'page-files' and starts_with(name, $1)
         and not exists (select from storage.objects c where c.bucket_id = o.bucket_id and c.name = replace(o.name, $1, $2))`,
      [folder(source), folder(copy)],
    ),
  )
  const place = (name: string) => ({ bucket: 'page-files', name })
  const copies = files.map(({ name }) => ({
    source: place(name),
    target: place(name.replace(folder(source), folder(copy))),
  }))
  if (copies.length > 0) await copyFiles(copies, service, backend)
})
