import type { RealtimeChannel } from '@supabase/supabase-js'

type Realtime = {
  setAuth: () => Promise<void>
  getChannels: () => Pick<RealtimeChannel, 'topic' | 'state' | 'subscribe'>[]
}

const tag = '[RealtimeHealth]'
const syncPause = 5_000
const checkEvery = 60_000

/** Keeps the token of the realtime connection current, and brings channels back that dropped. Answers how to stop. */
export function watchRealtimeHealth(realtime: Realtime): () => void {
  let lastSync = -Infinity
  const timers = new Set<ReturnType<typeof setTimeout>>()

  const syncToken = () => {
    if (Date.now() - lastSync < syncPause) return
    lastSync = Date.now()
    console.debug(`${tag} Syncing access token with realtime`)
    void realtime.setAuth()
  }
  const checkChannels = () => {
    const stale = realtime.getChannels().filter(({ state }) => state !== 'joined' && state !== 'joining')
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
