import { readJson, tabText } from '~/packages/db/textStore'

/** What Notion's window hands to the page that opened it. Without the `state` anybody's link could pass for its answer. */
export type NotionAnswer = { type: 'notion-oauth-callback'; code: string; state: string }

const type = 'notion-oauth-callback'
const channelName = 'notion-oauth'
const minutes = 60_000

/** Hands the code on that Notion sent along, and closes the window. False where there is none. */
export function relayNotionOAuthCode(): boolean {
  const query = new URLSearchParams(globalThis.window?.location.search)
  const code = query.get('code')
  if (!code) return false
  const answer: NotionAnswer = { type, code, state: query.get('state') ?? '' }
  const { opener }: { opener: Window | null } = window
  if (opener) opener.postMessage(answer, location.origin)
  else if (typeof BroadcastChannel === 'undefined') {
    tabText.set(type, JSON.stringify({ code, state: answer.state, ts: Date.now() }))
  } else {
    const channel = new BroadcastChannel(channelName)
    channel.postMessage(answer)
    channel.close()
  }
  window.close()
  return true
}

/** Waits for such an answer to what this page has asked; any other one is nobody's. Ends with the function that it gives back. */
export function hearNotionAnswer(state: string, onAnswer: (answer: Omit<NotionAnswer, 'type'>) => void): () => void {
  const take = (data?: Partial<NotionAnswer> | null) => {
    if (data?.code && state && data.state === state) onAnswer({ code: data.code, state })
  }
  const hear = ({ origin, data }: MessageEvent<NotionAnswer | null>) => {
    if (origin === location.origin && data?.type === type) take(data)
  }
  const channel = typeof BroadcastChannel === 'undefined' ? undefined : new BroadcastChannel(channelName)
  const look = setInterval(() => {
    const left = readJson<Partial<NotionAnswer> & { ts?: number }>(tabText.get(type))
    if (!left) return
    tabText.remove(type)
    if (Date.now() - (left.ts ?? 0) < 10 * minutes) take(left)
  }, 1000)
  window.addEventListener('message', hear)
  // Nobody else can send on it.
  channel?.addEventListener('message', ({ data }: MessageEvent<NotionAnswer>) => take(data))
  return () => {
    clearInterval(look)
    window.removeEventListener('message', hear)
    channel?.close()
  }
}
