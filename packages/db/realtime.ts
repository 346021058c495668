import { backendClient } from './backendClient'
import { firstQuiet } from './firstQuiet'
import { RealtimeClient as StandIn } from './realtimeStandIn'

let loading: Promise<void> | undefined

async function load() {
  const held: unknown = backendClient.realtime
  if (!(held instanceof StandIn)) return
  // What the page shows comes first.
  await Promise.race([firstQuiet(), new Promise((resolve) => setTimeout(resolve, 1000))])
  const { RealtimeClient } = await import('@supabase/realtime-js')
  const client = new RealtimeClient(held.address, { params: {}, ...held.options })
  await client.setAuth()
  backendClient.realtime = client
  // The token from before the code of an authenticator has no rights any more, and the client would keep it.
  backendClient.auth.onAuthStateChange((event, session) => {
    if (event === 'MFA_CHALLENGE_VERIFIED') void client.setAuth(session?.access_token)
  })
}

/** Makes channels ready for use. */
export function loadRealtime(): Promise<void> {
  loading ??= load().catch((error: unknown) => {
    loading = undefined
    throw error
  })
  return loading
}

const untilNextTry = 5000

/** Opens channels as soon as that is possible. Answers how to end what `open` began. */
export function whenRealtime(open: () => () => void): () => void {
  let close: (() => void) | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  let isEnded = false
  function begin(): void {
    loadRealtime().then(
      () => {
        if (!isEnded) close = open()
      },
      // Without it a page shows what it has, and hears of changes once the connection is back.
      (error: unknown) => {
        console.warn('Changes by others are not heard', error)
        if (!isEnded) timer = setTimeout(begin, untilNextTry)
      },
    )
  }
  begin()
  return () => {
    isEnded = true
    clearTimeout(timer)
    close?.()
  }
}
