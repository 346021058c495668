import { backendKey, functionsAddress } from '~/packages/db/backendSettings'
import { spokenLanguage } from '~/packages/db/spokenLanguage'

type Answer<Data> = { data: Data | null; error: string | null }

/** Calls an edge function as anybody from outside, whoever is signed in. It never throws. */
export async function callPublicFunction<Data extends object>(name: string, body: object): Promise<Answer<Data>> {
  try {
    const answer = await fetch(`${functionsAddress}/${name}`, {
      method: 'POST',
      headers: {
        'Content-Type': 'application/json',
        apikey: backendKey,
        Authorization: `Bearer ${backendKey}`,
        ...spokenLanguage(),
      },
      body: JSON.stringify(body),
    })
    const data: Data & { error?: string } = await answer.json()
    return { data, error: answer.ok ? null : data.error || `HTTP ${answer.status}` }
  } catch (error) {
    return { data: null, error: (error instanceof Error && error.message) || 'Network error' }
  }
}
