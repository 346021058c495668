import { FunctionProblem } from '~/backend/server/functions/edgeFunction'

const {
  REALTIMEKIT_ACCOUNT: account,
  REALTIMEKIT_APP: app,
  REALTIMEKIT_TOKEN: token,
  REALTIMEKIT_PRESET: preset = 'livestream_host',
  REALTIMEKIT_ADDRESS: service = 'https://api.cloudflare.com/client/v4',
} = process.env

type Stream = { playback_url?: string; status?: string }

async function ask<Data>(path: string, body?: object): Promise<Data> {
  const answer = await fetch(`${service}/accounts/${account}/realtime/kit/${app}/meetings${path}`, {
    method: body ? 'POST' : 'GET',
    headers: { authorization: `Bearer ${token}`, 'content-type': 'application/json' },
    body: body && JSON.stringify(body),
    signal: AbortSignal.timeout(15_000),
  })
  const { data } = (await answer.json().catch(() => ({}))) as { data?: Data }
  if (!answer.ok || !data)
    throw new FunctionProblem(502, 'The service for webinars did not answer. Try again in a moment')
  return data
}

/** The service that carries webinars, where this copy has an account there. It knows each by an id of its own. */
export const hostedWebinars =
  account && app && token
    ? {
        open: async (title: string) => (await ask<{ id: string }>('', { title })).id,
        /** Lets somebody present, whom the others know by their seat. */
        admit: async (id: string, seat: { id: string; name: string }) => {
          const person = { name: seat.name, preset_name: preset, custom_participant_id: seat.id }
          return (await ask<{ token: string }>(`/${id}/participants`, person)).token
        },
        start: (id: string) => ask<Stream>(`/${id}/livestreams`, {}),
        stop: (id: string) => ask<object>(`/${id}/active-livestream/stop`, {}),
        /** The address of the stream, once there is one. */
        addressOf: async (id: string) => (await ask<Stream>(`/${id}/active-livestream`)).playback_url ?? null,
      }
    : undefined
