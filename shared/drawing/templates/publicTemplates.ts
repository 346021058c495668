import type { DesignPage } from '~/shared/drawing/page/designPage'
import { backendAddress, backendKey } from '~/packages/db/backendSettings'

async function ask(query: Record<string, string | number | undefined>): Promise<Response> {
  const given = Object.entries(query).flatMap(([name, value]) => (value ? [[name, String(value)]] : []))
  return fetch(`${backendAddress}/functions/v1/public-templates-api?${new URLSearchParams(given)}`, {
    headers: { apikey: backendKey, 'content-type': 'application/json' },
  })
}

async function read<Answer>(answer: Response): Promise<Answer> {
  if (!answer.ok) throw new Error(`Template search failed: ${answer.status}`)
  return answer.json()
}

type WholeTemplate = { name: string; pages: DesignPage[]; addresses: Record<string, string> }

/** One of them with all its pages, and the addresses of the files on them; null where there is none. */
export async function fetchPublicTemplate(id: string): Promise<WholeTemplate | null> {
  const answer = await ask({ id: id || 'none' })
  return answer.status === 404 ? null : read(answer)
}
