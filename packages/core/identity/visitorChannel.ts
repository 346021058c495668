import { RealtimeClient, type RealtimeChannel } from '@supabase/realtime-js'
import { backendAddress, backendKey } from '~/packages/db/backendSettings'
import { RegionSocket } from '~/packages/db/regionSocket'
import { visitorToken } from './callAsVisitor'

let client: RealtimeClient | undefined

const connect = () =>
  new RealtimeClient(`${backendAddress.replace(/^http/, 'ws')}/realtime/v1`, {
    params: { apikey: backendKey },
    transport: RegionSocket,
    accessToken: async () => (await visitorToken()) ?? backendKey,
  })

/**
 * A channel on a page for people outside, in which others see this one by `ownId`. All share a connection of their own, without
 * the rest of the backend client.
 */
export async function visitorChannel(name: string, ownId: string): Promise<RealtimeChannel> {
  client ??= connect()
  await client.setAuth()
  return client.channel(name, { config: { private: true, presence: { key: ownId } } })
}
