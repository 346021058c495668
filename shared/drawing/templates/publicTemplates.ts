import type { DesignPage } from '~/shared/drawing/page/designPage'
import { backendAddress, backendKey } from '~/packages/db/backendSettings'

const pageSize = 60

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

export type PublicTemplate = { id: string; title_en: string | null; name: string; thumbnail_url: string | null }

/** Published templates of the catalogue, for pages on which nobody is signed in. */
export const searchPublicTemplates = async (
  { search, category }: { search?: string; category?: string },
  offset: number,
): Promise<{ templates: PublicTemplate[]; next_offset: number | null }> =>
  read(await ask({ search, category, limit: pageSize, offset }))

type WholeTemplate = { name: string; pages: DesignPage[]; addresses: Record<string, string> }

/** One of them with all its pages, and the addresses of the files on them; null where there is none. */
export async function fetchPublicTemplate(id: string): Promise<WholeTemplate | null> {
  const answer = await ask({ id: id || 'none' })
  return answer.status === 404 ? null : read(answer)
}
