import { createClient } from '@supabase/supabase-js'
import { backendAddress, backendKey } from '~/packages/db/backendSettings'
import type { Database } from '~/packages/db/database.types'
import { regionHeader } from '~/packages/db/routingRegion'
import { localText } from '~/packages/db/textStore'

const storedKey = 'zorvex-region'

type Fetch = typeof fetch

/** A client for pages before the sign-in: it keeps no session, and asks the region that `region` names each time. */
function visitorClient(region: () => string | null | undefined, onAnswer?: (answer: Response) => void) {
  const send: Fetch = async (input, init) => {
    const headers = new Headers(init?.headers)
    const chosen = region()
    if (chosen) headers.set(regionHeader, chosen)
    const answer = await fetch(input, { ...init, headers })
    onAnswer?.(answer)
    return answer
  }
  return createClient<Database>(backendAddress, backendKey, {
    auth: { persistSession: false, autoRefreshToken: false, detectSessionInUrl: false, storageKey: 'zorvex-visitor' },
    global: { fetch: send },
  })
}

/** Stays in one region for its life, also when another tab learns of a different one. */
export function createRegionPinnedClient(region?: string | null) {
  const pinned = region || localText.get(storedKey)
  return visitorClient(() => pinned)
}

/** Remembers the region that served it, so that the next request goes there at once. */
export function createRegionLearningClient(region?: string | null) {
  return visitorClient(
    () => region || localText.get(storedKey),
    ({ headers }) => {
      const served = headers.get(`${regionHeader}-id`) || headers.get(regionHeader)
      if (served) localText.set(storedKey, served)
    },
  )
}
