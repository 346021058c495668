import { browserSecret } from '~/packages/core/connections/browserSecret'
import { hearNotionAnswer } from '~/packages/core/connections/notionAnswer'
import { rememberPlace } from '~/packages/core/connections/returnPlace'
import { refusal } from '~/packages/db/backendError'
import { callFunction } from '~/packages/db/callFunction'
import type { Owner } from './connectionsData'

type Said = { type?: string; provider?: string; code?: string; state?: string; error?: string }

/** What the small window brings back from the service; undefined when it was closed before. */
function answerOf(opened: Window, service: string, state: string): Promise<Said | undefined> {
  return new Promise((resolve) => {
    const end = (said?: Said) => {
      clearInterval(watch)
      stopHearing?.()
      window.removeEventListener('message', hear)
      resolve(said)
    }
    const hear = ({ origin, data }: MessageEvent<Said | null>) => {
      if (origin === location.origin && data?.provider === service && data.type?.startsWith('oauth-callback')) end(data)
    }
    const watch = setInterval(() => {
      // Its last message may still be on the way.
      if (opened.closed) setTimeout(end, 300)
    }, 500)
    window.addEventListener('message', hear)
    const stopHearing = service === 'notion' ? hearNotionAnswer(state, end) : undefined
  })
}

/**
 * Leads a person to a service, where they agree in a small window. Where windows are blocked the page itself goes there, and
 * comes back to where it was. Answers whether the service is connected now; false when the person did not agree.
 */
export async function agreeAt(service: string, workspaceId: string, owner: Owner): Promise<boolean> {
  // Opened by the click itself: later ones are blocked.
  const opened = window.open('', 'connection', 'popup,width=520,height=720')
  try {
    const browser = browserSecret()
    const { authUrl, state = '' } = await callFunction(`${service}-oauth`, {
      action: 'get-auth-url',
      workspaceId,
      owner,
      browser,
      redirectUri: location.origin,
      returnUrl: location.href,
    })
    if (!authUrl) throw new Error(`${service} is not set up`)
    if (!opened) {
      rememberPlace(state)
      location.assign(authUrl)
      // The page is on its way out.
      return await new Promise(() => {})
    }
    opened.location.href = authUrl
    const said = await answerOf(opened, service, state)
    if (said?.error && said.error !== 'access_denied') throw refusal(said.error)
    if (!said?.code) return false
    await callFunction(`${service}-oauth`, { action: 'exchange-code', code: said.code, state: said.state, browser })
    return true
  } finally {
    opened?.close()
  }
}
