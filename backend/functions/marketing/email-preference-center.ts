/*
 * Shows and keeps what a reader wants to get by mail, with the token from the mail in place of a
 * login. GET returns the wishes; any other method with a token in the address unsubscribes from
 * everything at once; without one, the body carries token and choices. In each case the token is
 * first tried as a mark of the platform's own mail, and only if it is none does openLink look for
 * it among the workspaces' links.
 */
import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { readMark } from '~/backend/server/links/marks'
import { openLink, perMinute } from '~/backend/server/links/openLink'
import type { WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'

/**
 * One limit for all calls of openLink here, so reading and saving count together.
 */
const tries = perMinute(60)
/**
 * campaigns and series have no default, as a missing one differs from false: keep passes it on as
 * null. The reason is trimmed, so mere spaces become an empty text, which is then stored as null.
 */
const body = v.object({
  token: v.pipe(v.string(), v.maxLength(200)),
  campaigns: v.optional(v.boolean()),
  series: v.optional(v.boolean()),
  global_unsubscribe: v.optional(v.boolean(), false),
  unsubscribe_reason: v.optional(v.nullable(v.pipe(v.string(), v.trim(), v.maxLength(2000)))),
})
type Choice = Omit<v.InferOutput<typeof body>, 'token'>

/**
 * The coalesce turns a missing status into false, so somebody without one counts as not
 * unsubscribed.
 */
const read = `
  select internal.workspace_signs(w) as workspace, k.email, k.wants_campaigns as campaigns, k.wants_series as series,
    coalesce(k.status = 'unsubscribed', false) as global_unsubscribe
  from hub_marketing_consents k join workspaces w on w.id = k.workspace_id where k.id = $1`

type Shown = {
  workspace: WorkspaceSigns & { name: string }
  email: string
  campaigns: boolean
  series: boolean
  global_unsubscribe: boolean
}

/**
 * Looks up the link and then the consent it stands for. A link whose consent is gone gives 404.
 */
async function readWish(call: FunctionCall, token: string): Promise<Shown> {
  const link = await openLink(call, 'preferences', { link: token }, tries)
  const [shown] = await call.asService((sql) => sql.query<Shown>(read, [link.id]))
  if (!shown) throw new FunctionProblem(404, 'This link no longer works')
  return shown
}

const keep = ({ asService }: FunctionCall, id: string, choice: Choice) =>
  asService((sql) =>
    sql.query('select internal.keep_preferences($1, $2, $3, $4, $5)', [
      id,
      choice.campaigns ?? null,
      choice.series ?? null,
      choice.global_unsubscribe,
      choice.unsubscribe_reason || null,
    ]),
  )

const signs = { name: 'Zorvex', logo_url: null, brand_logo_url: null, favicon_url: null, brand_favicon_url: null }

/** The same for mail of the platform itself, whose links carry a mark in place of a secret. */
const platformReader = ({ backend }: FunctionCall, token: string) =>
  readMark(backend.secrets, 'platform mail', token.replace('~', '.'))

/**
 * Platform mail knows only one wish, to have left or not, so campaigns and series show the same
 * value, the opposite of global_unsubscribe.
 */
async function readPlatformWish({ asService }: FunctionCall, id: string): Promise<Omit<Shown, 'workspace'>> {
  const [shown] = await asService((sql) =>
    sql.query<{ email: string; has_left: boolean }>(
      'select email, internal.left_platform_mail(email) as has_left from platform_campaign_recipients where id = $1',
      [id],
    ),
  )
  if (!shown) throw new FunctionProblem(404, 'This link no longer works')
  const { email, has_left } = shown
  return { email, campaigns: !has_left, series: !has_left, global_unsubscribe: has_left }
}

/**
 * Turning off campaigns counts as leaving altogether, and series isn't looked at. A choice of
 * campaigns false with global_unsubscribe false therefore still passes true.
 */
const keepPlatformWish = ({ asService }: FunctionCall, id: string, choice: Choice) =>
  asService((sql) =>
    sql.query('select internal.keep_platform_wish($1, $2, $3)', [
      id,
      choice.global_unsubscribe || choice.campaigns === false,
      choice.unsubscribe_reason || null,
    ]),
  )

/**
 * What somebody outside wants to get by mail, by the link at the foot of it. Opening only reads, as mail programs do that before
 * their owner. They unsubscribe by one click with a form of their own (RFC 8058).
 */
export default edgeFunction(async (call) => {
  const { request } = call
  const token = new URL(request.url).searchParams.get('token') ?? ''
  const reader = platformReader(call, token)
  if (request.method === 'GET') {
    const { workspace, email, ...preferences } = reader
      ? { workspace: signs, ...(await readPlatformWish(call, reader)) }
      : await readWish(call, token)
    // Only the first letter before the @ is shown, so a name like anna becomes a•••; whoever holds
    // a forwarded link doesn't see the full address.
    return { workspace, email: email.replace(/^(.).*(?=@)/, '$1•••'), preferences }
  }
  // With the token in the address the body isn't read, because a mail program sends a form of its
  // own there that doesn't fit the schema.
  if (reader) {
    await keepPlatformWish(call, reader, { global_unsubscribe: true })
    return { success: true }
  }
  if (token) {
    const link = await openLink(call, 'preferences', { link: token }, tries)
    // campaigns and series stay unnamed and arrive as null; only the general unsubscribing is set.
    await keep(call, link.id, { global_unsubscribe: true })
    return { success: true }
  }
  // Reached only without a token in the address, so here the token has to be in the body. It is
  // split off, and the rest is the choice to keep.
  const { token: typed, ...choice } = await readBody(request, body)
  const typedReader = platformReader(call, typed)
  if (typedReader) {
    await keepPlatformWish(call, typedReader, choice)
    return { success: true }
  }
  const link = await openLink(call, 'preferences', { link: typed }, tries)
  await keep(call, link.id, choice)
  return { success: true }
})
