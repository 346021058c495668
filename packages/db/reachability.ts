type Listener = (isReached: boolean) => void

const listeners = new Set<Listener>()

/** Calls back after each request to the backend, with whether it got an answer. */
export function onReachability(listener: Listener): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

const tell = (isReached: boolean) => listeners.forEach((listener) => listener(isReached))

/** The words of what stands in front of the server, which did not answer it: our own answers to such requests are JSON. */
export const isFromGateway = (status: number, type: string | null) =>
  [502, 503, 504].includes(status) && !type?.includes('json')

/** Watches a request. One that the page itself has given up says nothing of the server. */
export async function watchRequest(request: Promise<Response>): Promise<Response> {
  try {
    const response = await request
    if (isFromGateway(response.status, response.headers.get('content-type'))) throw new TypeError('Failed to fetch')
    tell(true)
    return response
  } catch (error) {
    if (error instanceof DOMException) throw error
    tell(false)
    throw error
  }
}
