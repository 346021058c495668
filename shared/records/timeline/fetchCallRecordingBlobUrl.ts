import { backendClient } from '~/packages/db/backendClient'
import { backendKey, functionsAddress } from '~/packages/db/backendSettings'

/** The sound of a call as an address of this page; null where it cannot be had. Whoever asks revokes the address. */
export async function fetchCallRecordingBlobUrl(recording: string): Promise<string | null> {
  try {
    const { data } = await backendClient.auth.getSession()
    const token = data.session?.access_token
    if (!token) return null
    const address = `${functionsAddress}/call-recording?recording=${encodeURIComponent(recording)}`
    const response = await fetch(address, { headers: { Authorization: `Bearer ${token}`, apikey: backendKey } })
    if (!response.ok) {
      console.error('[recording-proxy] Failed to fetch:', response.status)
      return null
    }
    return URL.createObjectURL(await response.blob())
  } catch (error) {
    console.error('[recording-proxy] Error:', error)
    return null
  }
}
