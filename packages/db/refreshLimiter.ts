const firstPause = 2_000
const longestPause = 60_000

/** Sends one renewal of the tokens at a time, and none for a while after the server asked for a pause. */
export type RefreshLimiter = {
  /** Whether a request renews the tokens. */
  handles: (url: string, method: string) => boolean
  run: (send: () => Promise<Response>) => Promise<Response>
  isLatched: () => boolean
  reset: () => void
}

export function createRefreshLimiter(now: () => number = Date.now): RefreshLimiter {
  let latchedUntil = 0
  let refusals = 0
  let inFlight: Promise<() => Response> | undefined

  const record = (response: Response) => {
    if (response.status === 429) {
      refusals += 1
      const pause = Math.min(firstPause * 2 ** (refusals - 1), longestPause)
      latchedUntil = now() + (readRetryAfter(response.headers.get('retry-after'), now()) ?? pause)
    } else if (response.ok) {
      refusals = 0
      latchedUntil = 0
    }
    return copiesOf(response)
  }

  return {
    handles: (url, method) =>
      method.toUpperCase() === 'POST' &&
      /\/auth\/v1\/token(\?|$)/.test(url) &&
      /[?&]grant_type=refresh_token(&|$)/.test(url),
    async run(send) {
      if (now() < latchedUntil) return pauseAnswer(latchedUntil - now())
      inFlight ??= send()
        .then(record)
        .finally(() => {
          inFlight = undefined
        })
      return (await inFlight)()
    },
    isLatched: () => now() < latchedUntil,
    reset() {
      latchedUntil = 0
      refusals = 0
      inFlight = undefined
    },
  }
}

/** Every caller reads an answer of their own. */
async function copiesOf(response: Response): Promise<() => Response> {
  const { status, statusText, headers } = response
  const body = await response.text()
  return () => new Response(body, { status, statusText, headers })
}

/** Milliseconds until the time that the header names, in seconds or as a date. */
function readRetryAfter(header: string | null, now: number): number | undefined {
  if (!header) return undefined
  const pause = /^\d+$/.test(header.trim()) ? Number(header) * 1000 : Date.parse(header) - now
  return Number.isFinite(pause) ? Math.max(0, pause) : undefined
}

function pauseAnswer(left: number): Response {
  const body = {
    code: 429,
    error_code: 'over_request_rate_limit',
    msg: 'Request rate limit reached (client-side backoff)',
  }
  const seconds = Math.max(1, Math.ceil(left / 1000))
  return Response.json(body, { status: 429, headers: { 'retry-after': String(seconds) } })
}
