/** The player of a film, from the address that somebody copied. Only known hosts get a frame on our page. */
export function filmPlayer(address: string): string | undefined {
  const url = URL.parse(address)
  if (url?.protocol !== 'https:') return undefined
  const host = url.hostname.replace(/^(www|m)\./, '')
  const [first = '', second = ''] = url.pathname.split('/').filter(Boolean)
  const isId = (id: string | null): id is string => /^[\w-]+$/.test(id ?? '')
  if (host === 'youtu.be' && isId(first)) return `https://www.youtube-nocookie.com/embed/${first}`
  if (host === 'youtube.com' || host === 'youtube-nocookie.com') {
    const id = ['embed', 'shorts', 'live'].includes(first) ? second : url.searchParams.get('v')
    return isId(id) ? `https://www.youtube-nocookie.com/embed/${id}` : undefined
  }
  if (host === 'vimeo.com' && /^\d+$/.test(first)) {
    return `https://player.vimeo.com/video/${first}${isId(second) ? `?h=${second}` : ''}`
  }
  if (host === 'player.vimeo.com' && first === 'video' && /^\d+$/.test(second))
    return url.origin + url.pathname + url.search
  if (host === 'loom.com' && ['share', 'embed'].includes(first) && isId(second))
    return `https://www.loom.com/embed/${second}`
  return undefined
}
