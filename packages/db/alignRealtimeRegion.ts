import { backendClient } from './backendClient'
import { chooseRealtimeRegion } from './regionSocket'

/** Leads the realtime connection to a region, else to the browser's own. Open channels join again by themselves. */
export async function alignRealtimeRegion(region?: string | null): Promise<void> {
  if (!chooseRealtimeRegion(region || undefined)) return
  await backendClient.realtime.disconnect()
  backendClient.realtime.connect()
}
