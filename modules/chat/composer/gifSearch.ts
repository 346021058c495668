import { buildSettings } from '~/packages/core/buildSettings'

export type Gif = {
  id: string
  title?: string
  images: Record<'fixed_width' | 'original', { url: string; size?: string }>
}

const usual = { address: buildSettings.gifAddress, key: buildSettings.gifKey }

/** Moving pictures for some words, or those that are liked just now; only such as everybody may see. */
export async function searchGifs(query: string, { address, key } = usual, signal?: AbortSignal): Promise<Gif[]> {
  const wanted = query.trim()
  const asked = new URLSearchParams({
    api_key: key,
    limit: '25',
    rating: 'g',
    ...(wanted && { q: wanted, offset: '0' }),
  })
  const answer = await fetch(`${address}/${wanted ? 'search' : 'trending'}?${asked}`, { signal })
  if (!answer.ok) throw new Error(wanted ? 'Failed to search GIFs' : 'Failed to fetch GIFs')
  const { data } = await answer.json()
  return Array.isArray(data) ? data : []
}
