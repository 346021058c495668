export type Fetch = typeof fetch

type Parts = {
  /** The fetch that the page had before. */
  send: Fetch
  backendAddress: string
  /** A fresh access token in place of the refused one, or null when there is none to be had. */
  renew: (refused: string | undefined) => Promise<string | null>
  onRefused: () => void
}

export function addressOf(input: Parameters<Fetch>[0]): string {
  return input instanceof Request ? input.url : String(input)
}

/** Whole origins are compared: an address that merely begins like the backend's gets no token. */
export function isBackendAddress(address: string, backendAddress: string): boolean {
  const backend = URL.parse(backendAddress)
  return backend !== null && URL.parse(address, globalThis.location?.href)?.origin === backend.origin
}

/** Sends a backend request that was refused with 401 once more, with a renewed token. */
export function createAuthRetryFetch({ send, backendAddress, renew, onRefused }: Parts): Fetch {
  return async (input, init) => {
    const address = addressOf(input)
    if (!isBackendAddress(address, backendAddress)) return send(input, init)
    // A request can be sent only once, and a stream be read only once.
    const spare = input instanceof Request ? input.clone() : input
    const response = await send(input, init)
    if (response.status !== 401 || init?.body instanceof ReadableStream) return response

    const headers = new Headers(init?.headers ?? (input instanceof Request ? input.headers : undefined))
    const refused = headers.get('authorization')?.replace(/^Bearer /i, '')
    const token = await renew(refused).catch(() => null)
    if (!token) {
      onRefused()
      return response
    }
    if (address.includes('/auth/v1/')) return send(spare, init)
    headers.set('authorization', `Bearer ${token}`)
    return send(spare, { ...init, headers })
  }
}
