import { getRoutingRegion, regionHeader } from './routingRegion'

let chosen: string | undefined
let connected: string | undefined

/** Leads the next realtime connection to a region, else to the browser's own; true when the present one is elsewhere. */
export function chooseRealtimeRegion(region: string | undefined): boolean {
  chosen = region
  return connected !== undefined && connected !== (chosen ?? getRoutingRegion())
}

/** Names the region in the address of each new realtime connection. */
export const RegionSocket =
  globalThis.WebSocket &&
  class extends WebSocket {
    constructor(address: string | URL, protocols?: string | string[]) {
      connected = chosen ?? getRoutingRegion()
      const url = new URL(address)
      if (connected) url.searchParams.set(regionHeader, connected)
      super(url, protocols)
    }
  }
