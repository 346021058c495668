import { RealtimeClient, type RealtimeChannel } from '@supabase/realtime-js'
import { visitorToken } from '~/packages/core/identity/callAsVisitor'
import { backendAddress, backendKey } from '~/packages/db/backendSettings'
import { RegionSocket } from '~/packages/db/regionSocket'

let client: RealtimeClient | undefined

const connect = () =>
  new RealtimeClient(`${backendAddress.replace(/^http/, 'ws')}/realtime/v1`, {
    params: { apikey: backendKey },
    transport: RegionSocket,
    accessToken: async () => (await visitorToken()) ?? backendKey,
  })

/** Where the visitors of one link meet. A connection of its own, without the rest of the backend client. */
export async function openViewersRoom(shareLinkId: string, ownId: string): Promise<RealtimeChannel> {
  client ??= connect()
  await client.setAuth()
  return client.channel(`shared-design:${shareLinkId}`, { config: { private: true, presence: { key: ownId } } })
}
