import { jsonObject, type JsonObject as Fields } from '~/packages/db/jsonObject'
import { invokeVelmoraMail, type VelmoraOperator } from './velmoraMail'

type Call = (action: string, payload?: Fields) => Promise<Fields>

export type VelmoraMailTransport = { read: Call; send: Call }

export function velmoraTransport(operator: VelmoraOperator, name = 'velmora-mail'): VelmoraMailTransport {
  const call: Call = (action, payload) => invokeVelmoraMail(name, operator, action, payload)
  return { read: call, send: call }
}

const numberOf = (value: unknown) => (typeof value === 'number' ? value : 0)
/** Passes in a row that queue nobody although some remain. */
const mostEmpty = 3

/** Queues the people of a campaign, pass by pass, and answers how many it were. */
async function launch({ send }: VelmoraMailTransport, payload: Fields, onProgress?: (total: number) => void) {
  let offset = numberOf(payload.offset)
  let totalQueued = 0
  let empty = 0
  let status = 'sending'
  let remaining = 0
  do {
    // oxlint-disable-next-line no-await-in-loop -- each pass begins where the last one ended
    const answer = await send('launch', { ...payload, offset })
    const queued = numberOf(answer.queued)
    remaining = numberOf(answer.remaining)
    totalQueued += queued
    offset = typeof answer.continueOffset === 'number' ? answer.continueOffset : offset + queued
    if (typeof answer.status === 'string') status = answer.status
    onProgress?.(totalQueued)
    empty = queued === 0 ? empty + 1 : 0
  } while (remaining > 0 && empty < mostEmpty)
  if (!payload.scheduledAt) await send('process-queue', { batchSize: 200 })
  return { totalQueued, status }
}

/** What can be done with campaigns on the mail platform, on behalf of one operator. */
export function velmoraMailClient(transport: VelmoraMailTransport) {
  const { read, send } = transport
  const campaignIn = (answer: Fields) => jsonObject(answer.campaign)
  return {
    campaigns: {
      list: async (filters: Fields = {}) => {
        const { campaigns } = await read('list-campaigns', filters)
        return Array.isArray(campaigns) ? campaigns.map(jsonObject) : []
      },
      get: async (campaignId: string) => campaignIn(await read('get-campaign', { campaignId })),
      stats: async (campaignId: string) => jsonObject((await read('campaign-stats', { campaignId })).stats),
      create: async (campaign: Fields) => campaignIn(await send('create-campaign', campaign)),
      update: async (campaign: Fields) => campaignIn(await send('update-campaign', campaign)),
    },
    sending: {
      test: (payload: Fields) => send('send-test', payload),
      launch: (payload: Fields, onProgress?: (total: number) => void) => launch(transport, payload, onProgress),
      pause: (campaignId: string, reason: string) => send('pause', { campaignId, reason }),
    },
  }
}

export type VelmoraMailClient = ReturnType<typeof velmoraMailClient>
