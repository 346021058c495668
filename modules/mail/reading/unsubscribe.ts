export type UnsubscribeInfo = {
  oneClick: boolean
  listId?: string
  httpUrl?: string
  mailto?: { to: string; subject?: string }
}

function readMailto(url: URL): UnsubscribeInfo['mailto'] {
  const subject = url.searchParams.get('subject') ?? undefined
  try {
    return { to: decodeURIComponent(url.pathname), ...(subject && { subject }) }
  } catch {
    // An address that nobody can read is none.
    return undefined
  }
}

/** How one gets off the list that a mail came over, as its headers say. */
export function parseUnsubscribe(headers: unknown): UnsubscribeInfo | null {
  if (!headers || typeof headers !== 'object') return null
  const known = new Map(
    Object.entries(headers).map(([name, value]) => [
      name.toLowerCase(),
      Array.isArray(value) ? value.join(', ') : String(value ?? ''),
    ]),
  )
  const ways = known.get('list-unsubscribe')
  if (!ways) return null
  const info: UnsubscribeInfo = {
    oneClick: /one-click/i.test(known.get('list-unsubscribe-post') ?? ''),
    listId: known.get('list-id') || undefined,
  }
  for (const [, address = ''] of ways.matchAll(/<([^<>]+)>/g)) {
    const url = URL.parse(address.trim())
    if (url && /^https?:$/.test(url.protocol)) info.httpUrl ??= url.href
    if (url?.protocol === 'mailto:') info.mailto ??= readMailto(url)
  }
  return info.httpUrl || info.mailto ? info : null
}
