/*
 * Stands between operators and the service that holds the bundles of phone applications. After the
 * checks of permission and body, each action becomes a request to that service through ask, which
 * turns its failures into problems an operator can read. The address and the key come from the
 * environment, and without them only the list of apps is answered, as not connected.
 */
import * as v from 'valibot'
import { sendOutside } from '~/backend/server/connections/sendOutside'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { requireOperator } from './rollout/requireOperator'

/**
 * The id becomes part of a path, so it may hold neither a slash nor a dot.
 */
const id = v.pipe(v.string(), v.regex(/^[\w-]{1,100}$/))
const name = v.pipe(v.string(), v.maxLength(100))
const wish = v.variant('action', [
  v.object({ action: v.picklist(['apps', 'publish_fleet']) }),
  v.object({ action: v.picklist(['bundles', 'publish']), app_id: id }),
  v.object({ action: v.literal('deploy'), organization_id: name, app_id: id, version: name, channel_name: name }),
  v.object({ action: v.literal('rollback'), organization_id: name, app_id: id, channel_name: name }),
])

export type PhoneApp = { id: string; organization_id: string; name: string }
export type Bundle = { version: string; channel_name?: string; created_at?: string; is_active?: boolean }

/** What the bundle service answers. */
async function ask<Answer>(path: string, body?: object): Promise<Answer> {
  const { PHONE_BUNDLES_ADDRESS: address = '', PHONE_BUNDLES_KEY: key = '' } = process.env
  const answer = await sendOutside(
    { title: 'The bundle service' },
    {
      url: `${address.replace(/\/$/, '')}/${path}`,
      method: body ? 'POST' : 'GET',
      headers: { authorization: `Bearer ${key}`, 'content-type': 'application/json' },
      body: body && JSON.stringify(body),
    },
  ).catch(() => {
    throw new FunctionProblem(502, 'The bundle service does not answer. Try again in a few minutes')
  })
  // An answer that isn't JSON counts as an empty one, so a refusal without readable words still
  // gets the general message below.
  const said: Answer & { error?: string } = await answer.json().catch(() => ({}))
  if (!answer.ok) throw new FunctionProblem(502, said.error ?? 'The bundle service refused this')
  return said
}

/** Has all applications begin, and says which did not. */
async function publishFleet() {
  const { apps } = await ask<{ apps: PhoneApp[] }>('apps')
  // All requests start together. Each one settles as a result of its own, whether it succeeds or
  // fails, because a single rejection would make Promise.all lose the others.
  const results = await Promise.all(
    apps.map(({ id: app, name: title }) =>
      ask(`apps/${app}/publish`, {}).then(
        () => ({ name: title, success: true, error: undefined }),
        (error: unknown) => ({ name: title, success: false, error: error instanceof Error ? error.message : '' }),
      ),
    ),
  )
  return { results }
}

/** Publishes the bundles that phone applications take, deploys one to a channel, and takes a channel back to the one before. */
export default edgeFunction(async (call) => {
  await requireOperator(call, 'functions.edit')
  const asked = await readBody(call.request, wish)
  const isConnected = Boolean(process.env.PHONE_BUNDLES_ADDRESS && process.env.PHONE_BUNDLES_KEY)
  // The page can show from this that nothing is connected. Every other action would need the
  // service and is refused with 503.
  if (!isConnected && asked.action === 'apps') return { is_connected: false, apps: [] as PhoneApp[] }
  if (!isConnected) throw new FunctionProblem(503, 'The bundle service is not connected')
  // Only "apps" and "publish_fleet" come without an app_id, so everything below this block
  // concerns one app.
  if (!('app_id' in asked)) {
    if (asked.action === 'publish_fleet') return publishFleet()
    return { is_connected: true, ...(await ask<{ apps: PhoneApp[] }>('apps')) }
  }
  if (asked.action === 'bundles') return ask<{ bundles: Bundle[] }>(`apps/${asked.app_id}/bundles`)
  // The action is the last part of the path, and what remains is the body: a rollback sends
  // organization_id and channel_name. For "publish" nothing remains, but even an empty object
  // makes ask send a POST.
  const { action, app_id, ...body } = asked
  await ask(`apps/${app_id}/${action}`, body)
  return { success: true }
})
