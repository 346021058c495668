import * as v from 'valibot'
import { service } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { linkFields, openLink, perMinute, takeUse } from '~/backend/server/links/openLink'
import type { Reader } from '~/backend/server/storage/fileLinks'
import { publicLinks } from '~/backend/server/storage/publicLinks'
import { isPlayed } from '~/packages/core/files/isPlayed'
import { isShownImage } from '~/packages/core/files/isShownImage'
import type { WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'

const tries = perMinute()
/** Whoever scrolls through a folder asks for the pictures that come into view. */
const looks = perMinute(600)
const id = v.pipe(v.string(), v.uuid())
const body = v.variant('action', [
  v.object({ ...linkFields, action: v.literal('view') }),
  v.object({ ...linkFields, action: v.literal('pictures'), file_ids: v.pipe(v.array(id), v.maxLength(200)) }),
  v.object({ ...linkFields, action: v.literal('play'), file_id: id }),
  v.object({ ...linkFields, action: v.literal('download'), file_id: id }),
])

type File = {
  id: string
  name: string
  type: string | null
  size: number | null
  mime_type: string | null
  storage_key: string
  preview_key: string | null
  /** The folder within the shared one. */
  folder: string | null
}

/** With more files their pictures are asked for as they come into view. */
const shownAtOnce = 40

/** As long as it takes to look at a picture, to watch a film with its breaks, or to begin a download. */
const [toLook, toWatch, toLoad] = [3600, 24 * 3600, 60]

/** What a link shows to people outside, and the files that they take by it. Each visit is written down. */
export default edgeFunction(async (call) => {
  const wanted = await readBody(call.request, body)
  const link = await openLink(call, 'file', wanted, wanted.action === 'pictures' ? looks : tries)
  const filesOf = (ids?: string[]) =>
    call.asService((sql) => sql.query<File>('select * from internal.shared_files($1, $2)', [link.id, ids ?? null]))
  const log = `insert into share_link_access_log (share_link_id, asset_id, action, user_agent) values ($1, $2, $3, $4)`
  const agent = call.request.headers.get('user-agent')?.slice(0, 300) ?? null
  const sign = (keys: string[], seconds: number, reader?: Reader) =>
    publicLinks({ ...call, caller: service }, 'assets', keys, seconds, reader)

  if (wanted.action === 'download') {
    const [file] = await filesOf([wanted.file_id])
    if (!file) throw new FunctionProblem(404, 'This file is not shared by this link')
    const { [file.storage_key]: url } = await sign([file.storage_key], toLoad)
    if (!url) throw new FunctionProblem(404, 'This file no longer exists')
    await call.asService(async (sql) => {
      await takeUse(sql, 'file', link)
      await sql.query(log, [link.id, file.id, 'downloaded', agent])
    })
    // Programs know a file by its ending, whatever people call it.
    const ending = /\.\w{1,8}$/.exec(file.storage_key)?.[0].toLowerCase() ?? ''
    return { url, name: file.name.toLowerCase().endsWith(ending) ? file.name : file.name + ending }
  }
  // What a link opens goes with it.
  const reader: Reader = { caller: service, opener: { relation: 'share_links', id: link.id } }
  if (wanted.action === 'play') {
    const [file] = await filesOf([wanted.file_id])
    if (!file || !isPlayed(file.mime_type)) throw new FunctionProblem(404, 'This file is not shared by this link')
    return { url: (await sign([file.storage_key], toWatch, reader))[file.storage_key] ?? null }
  }
  // A picture without a preview is shown itself.
  const shownKey = ({ preview_key, storage_key, mime_type }: File) =>
    preview_key ?? (isShownImage(mime_type) ? storage_key : null)
  const picturesOf = async (files: File[]) => {
    const pictures = await sign(
      files.flatMap((file) => shownKey(file) ?? []),
      toLook,
      reader,
    )
    return Object.fromEntries(files.map((file) => [file.id, pictures[shownKey(file) ?? ''] ?? null]))
  }
  if (wanted.action === 'pictures') return { pictures: await picturesOf(await filesOf(wanted.file_ids)) }

  const [place] = await call.asService((sql) =>
    sql.query<WorkspaceSigns & { name: string; workspace: string; color: string | null; is_folder: boolean }>(
      `select coalesce(f.name, a.name) as name, f.id is not null as is_folder, w.name as workspace,
        w.brand_favicon_url, w.favicon_url, w.brand_logo_url, w.logo_url,
        internal.workspace_signs(w) ->> 'color' as color
      from share_links l join workspaces w on w.id = l.workspace_id left join folders f on f.id = l.folder_id
        left join assets a on a.id = l.asset_id where l.id = $1`,
      [link.id],
    ),
  )
  const files = await filesOf()
  await call.asService((sql) => sql.query(log, [link.id, place?.is_folder ? null : files[0]?.id, 'viewed', agent]))
  const pictures = await picturesOf(files.slice(0, shownAtOnce))
  return {
    ...place,
    files: files.map(({ id, name, type, size, mime_type, folder }) => ({ id, name, type, size, mime_type, folder })),
    /** Those of the first files, by their ids. */
    pictures,
  }
})
