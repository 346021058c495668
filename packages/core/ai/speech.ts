import { getOmnarSession } from '~/packages/db/sessionStore'
import { AIGatewayError, ensureGatewayOk } from './gatewayErrors'
import { gatewayIdentity, getGatewayToken } from './gatewayIdentity'
import { asyncGatewayAddress, gatewayAddress } from './gatewaySettings'

const missing = (what: string) => new AIGatewayError(`${what} is not configured`, 0, 'client_error')

/** Stores a sound file where speech is written down. */
export async function uploadSpeechFile(file: Blob): Promise<unknown> {
  if (!gatewayAddress) throw missing('The address of the AI gateway')
  const answer = await fetch(`${gatewayAddress}/v1/stt/upload`, {
    method: 'POST',
    headers: {
      authorization: `Bearer ${await getGatewayToken()}`,
      'content-type': (file instanceof File && file.type) || 'application/octet-stream',
      ...gatewayIdentity(),
    },
    body: file,
  })
  await ensureGatewayOk(answer, 'STT file upload failed')
  return answer.json()
}

export type SpeechSocketOptions = {
  model?: string
  language_code?: string
  diarize?: boolean
  include_timestamps?: boolean
  commit_strategy?: string
  estimated_duration_seconds?: number
  audio_format?: string
}

/** Where speech is written down while it is spoken. A socket takes no headers, so who asks stands in the address. */
export function buildSpeechSocketUrl(options: SpeechSocketOptions = {}, gateway = asyncGatewayAddress): string {
  if (!gateway) throw missing('The address of the live transcription')
  const session = getOmnarSession()
  const { model, language_code, diarize, include_timestamps, ...rest } = options
  const values = {
    token: session?.omnar_access_token,
    user_id: session?.user_id,
    workspace_id: session?.tenant_id,
    model,
    language_code,
    diarize,
    include_timestamps,
    commit_strategy: rest.commit_strategy,
    estimated_duration_seconds: rest.estimated_duration_seconds,
    audio_format: rest.audio_format,
  }
  const query = new URLSearchParams()
  for (const [name, value] of Object.entries(values)) {
    if (value !== undefined && value !== null && value !== '') query.set(name, String(value))
  }
  return `${gateway.replace(/\/$/, '').replace(/^http/, 'ws')}/v1/stt/live?${query}`
}
