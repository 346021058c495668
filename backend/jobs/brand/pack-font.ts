import * as v from 'valibot'
import { packFont } from '~/backend/functions/brand/fonts/packFont'
import { service } from '~/backend/server/database/database'
import { job } from '~/backend/server/jobs/job'
import { upload } from '~/backend/server/storage/upload'

const bucket = 'brand-assets'
const publicFiles = `/storage/v1/object/public/${bucket}/`

/** Only what lies among the fonts of the same workspace: a row may name any file. */
const original = `
  select o.name, o.version, (o.metadata ->> 'size')::int as size
  from font_variants f join storage.objects o on o.bucket_id = '${bucket}' and '${publicFiles}' || o.name = f.original_file_url
  where f.id = $1 and f.optimized_file_url is null and o.name like f.workspace_id || '/fonts/%'`

/** Packs an uploaded font, so that pages load half as much. */
export default job(v.object({ variant_id: v.string() }), async ({ variant_id }, { asService, finish, backend }) => {
  const [file] = await asService((sql) =>
    sql.query<{ name: string; version: string; size: number }>(original, [variant_id]),
  )
  if (!file) return
  const plain = await new Response(backend.files.read(file.version, 0, file.size - 1)).arrayBuffer()
  const packed = await packFont(Buffer.from(plain)).catch(() => undefined)
  if (!packed || packed.length >= file.size) return
  const name = `${file.name}.woff2`
  const headers = { 'content-type': 'font/woff2' }
  const request = new Request(backend.address, { method: 'POST', body: new Uint8Array(packed), headers })
  await upload(request, { place: { bucket, name }, caller: service, replace: true }, backend)
  // One file may stand for several weights.
  await finish((sql) =>
    sql.query('update font_variants set optimized_file_url = $2 where original_file_url = $1', [
      publicFiles + file.name,
      publicFiles + name,
    ]),
  )
})
