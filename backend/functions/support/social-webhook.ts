import { createHmac, timingSafeEqual } from 'node:crypto'
import { readKey } from '~/backend/server/connections/keptKeys'
import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { allowLong, readText } from '~/backend/server/readText'
import { keyOfChannel } from './social/platforms'
import { readMessages } from './social/readMessages'
import { takeMessage } from './social/takeMessage'

type Channel = { id: string; workspace_id: string; platform: string; account_id: string }

function isSigned(body: string, secret: string, signature: string | null): boolean {
  const expected = Buffer.from(`sha256=${createHmac('sha256', secret).update(body).digest('hex')}`)
  const given = Buffer.from(signature ?? '')
  return given.length === expected.length && timingSafeEqual(given, expected)
}

/**
 * Where Meta brings what customers write: `/functions/v1/social-webhook/<id of the channel>`. An application there has one
 * address for all its accounts, so a call may hold messages to others of the same workspace.
 */
export default edgeFunction(async ({ request, asService, backend }) => {
  const url = new URL(request.url)
  const id = url.pathname.split('/').at(-1) ?? ''
  const [channel] = await asService((sql) =>
    sql.query<Channel>('select id, workspace_id, platform, account_id from support_channels where id::text = $1', [id]),
  )
  const refused = new FunctionProblem(403, 'This call is not signed')
  if (!channel) throw refused
  if (request.method === 'GET') {
    if (url.searchParams.get('hub.verify_token') !== channel.id) throw refused
    return new Response(url.searchParams.get('hub.challenge') ?? '', { headers: { 'content-type': 'text/plain' } })
  }
  const key = await asService((sql) => readKey(sql, backend, channel.workspace_id, keyOfChannel(channel.id)))
  if (!key?.webhook_secret) throw refused
  allowLong(request)
  const body = await readText(request, 2_000_000)
  if (body === undefined) throw new FunctionProblem(413, 'The call is too long')
  if (!isSigned(body, key.webhook_secret, request.headers.get('x-hub-signature-256'))) throw refused
  await asService(async (sql) => {
    const all = await sql.query<Channel>(
      'select id, workspace_id, platform, account_id from support_channels where workspace_id = $1',
      [channel.workspace_id],
    )
    for (const message of readMessages(body)) {
      const own = all.find((one) => one.platform === message.platform && one.account_id === message.accountId)
      if (own) await takeMessage(sql, own, message)
    }
  })
  return { received: true }
})
