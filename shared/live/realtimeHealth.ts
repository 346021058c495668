import type { RealtimeChannel } from '@supabase/supabase-js'

type Realtime = {
  setAuth: () => Promise<void>
  getChannels: () => Pick<RealtimeChannel, 'topic' | 'state' | 'subscribe'>[]
}

const tag = '[RealtimeHealth]'
const syncPause = 5_000
const checkEvery = 60_000
/** A connection that comes back within this time is not worth a word. */
const patience = 50_000

/**
 * Keeps the token of the realtime connection current, and brings channels back that dropped. `onChange` hears when nothing
 * has come through for a while, and when it does again. Answers how to stop.
 */
export function watchRealtimeHealth(realtime: Realtime, onChange?: (isAvailable: boolean) => void): () => void {
  let lastSync = -Infinity
  let silentSince: number | undefined
  let isTold = false
  const timers = new Set<ReturnType<typeof setTimeout>>()

  const syncToken = () => {
    if (Date.now() - lastSync < syncPause) return
    lastSync = Date.now()
    console.debug(`${tag} Syncing access token with realtime`)
    void realtime.setAuth()
  }
  const judge = (isSilent: boolean) => {
    if (isSilent) silentSince ??= Date.now()
    else silentSince = undefined
    const isLost = silentSince !== undefined && Date.now() - silentSince >= patience
    if (isLost === isTold || (isSilent && !isLost)) return
    isTold = isLost
    onChange?.(!isLost)
  }
  const checkChannels = () => {
    const channels = realtime.getChannels()
    judge(channels.length > 0 && channels.every(({ state }) => state !== 'joined'))
    const stale = channels.filter(({ state }) => state !== 'joined' && state !== 'joining')
    if (stale.length === 0) return
    console.debug(
      `${tag} Found stale channels:`,
      stale.map(({ topic, state }) => `${topic}:${state}`),
    )
    void realtime.setAuth()
    for (const channel of stale.filter(({ state }) => state === 'closed' || state === 'errored')) {
      console.debug(`${tag} Attempting to resubscribe:`, channel.topic)
      try {
        channel.subscribe()
      } catch (error) {
        console.error(`${tag} Failed to resubscribe channel:`, channel.topic, error)
      }
    }
  }
  const checkAfter = (pause: number) => timers.add(setTimeout(checkChannels, pause))

  const onVisible = () => {
    if (document.visibilityState !== 'visible') return
    console.debug(`${tag} Tab became visible, syncing token`)
    syncToken()
    checkAfter(500)
  }
  const onOnline = () => {
    console.debug(`${tag} Network online, syncing token`)
    syncToken()
    checkAfter(1_000)
  }

  syncToken()
  const interval = setInterval(checkChannels, checkEvery)
  document.addEventListener('visibilitychange', onVisible)
  window.addEventListener('online', onOnline)
  return () => {
    clearInterval(interval)
    timers.forEach(clearTimeout)
    document.removeEventListener('visibilitychange', onVisible)
    window.removeEventListener('online', onOnline)
  }
}
