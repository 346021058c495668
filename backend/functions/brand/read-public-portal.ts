import * as v from 'valibot'
import { service } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { perMinute } from '~/backend/server/links/openLink'
import { publicLinks } from '~/backend/server/storage/publicLinks'
import type { PortalPage } from '~/packages/core/portals/portal'
import { openPortal, readContent } from './portals/openPortal'
import { readSigns } from './portals/readSigns'
import { showBlocks, showMore } from './portals/showThings'

const tries = perMinute(240)
const id = v.pipe(v.string(), v.uuid())
const common = { link: v.pipe(v.string(), v.maxLength(200)), isPreview: v.optional(v.boolean(), false) }
const body = v.variant('action', [
  v.object({ ...common, action: v.literal('view') }),
  v.object({
    ...common,
    action: v.literal('more'),
    block_id: id,
    parent: v.optional(v.nullable(id), null),
    search: v.optional(v.pipe(v.string(), v.maxLength(200)), ''),
    offset: v.optional(v.pipe(v.number(), v.integer(), v.minValue(0)), 0),
  }),
  v.object({ ...common, action: v.literal('file'), thing_id: id }),
])

/* What a row says of its file counts only where the file was stored for it: anybody can write the key of another one. */
const stored = `
  select a.name, s.key, null as url from assets a cross join lateral (select internal.stored_key(a.id) as key) s
  where a.id = $1 and internal.is_file_public(a.id)
  union all
  select b.name, case when b.data ->> 'storageKey' like b.workspace_id || '/brand_hub_assets/' || b.id || '/%'
    then b.data ->> 'storageKey' end, b.file_url from brand_hub_assets b where b.id = $1`

/** The whole file, for a moment. */
async function openFile(call: FunctionCall, fileId: string): Promise<{ url: string; name: string }> {
  const [file] = await call.asService((sql) =>
    sql.query<{ name: string; key: string | null; url: string | null }>(stored, [fileId]),
  )
  const { key = null, url = null, name = '' } = file ?? {}
  const links = key ? await publicLinks({ ...call, caller: service }, 'assets', [key], 300) : {}
  const address = key ? links[key] : url
  if (!address) throw new FunctionProblem(404, 'This file no longer exists')
  // Programs know a file by its ending, whatever people call it.
  const ending = /\.\w{1,8}$/.exec((key ?? url ?? '').split('?')[0]!)?.[0].toLowerCase() ?? ''
  return { url: address, name: name.toLowerCase().endsWith(ending) ? name : name + ending }
}

/** A portal for people outside: its page, more of a block, or one of its files. Nothing but what was published is handed out. */
export default edgeFunction(async (call) => {
  const sent = await readBody(call.request, body)
  const opened = await openPortal(call, sent.link, tries)
  const { things, ...content } = await readContent(call, opened, sent.isPreview)
  if (sent.action === 'more') return showMore(call, things[sent.block_id] ?? [], sent)
  if (sent.action === 'file') {
    const isThere = Object.values(things).some((all) => all?.some((one) => one.id === sent.thing_id))
    if (!isThere) throw new FunctionProblem(404, 'This file is not shared here')
    return openFile(call, sent.thing_id)
  }
  const { id: portalId, name, slug, logo_url, logo_url_dark, favicon_url, settings } = content.portal
  const { colors, fonts, faces } = content.kit
  return {
    portal: { id: portalId, name, slug, logo_url, logo_url_dark, favicon_url, settings },
    workspace: await readSigns(call, opened.workspace_id),
    kit: { colors, fonts, faces },
    zones: content.zones,
    shown: await showBlocks(call, things),
  } satisfies PortalPage
})
