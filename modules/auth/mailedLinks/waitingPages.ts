import { backendClient } from '~/packages/db/backendClient'
import { loadRealtime } from '~/packages/db/realtime'

/** Where pages wait that cannot go on before an address is confirmed. */
export const confirmationChannel = (email: string) =>
  backendClient.channel(`email-verify:${email.trim().toLowerCase()}`, {
    config: { private: true, broadcast: { self: false } },
  })

/** Tells them that it is. Tokens stay here: tabs of one browser share them, and another device signs in itself. */
export async function tellWaitingPages(email: string): Promise<void> {
  try {
    await loadRealtime()
    await backendClient.realtime.setAuth()
    const channel = confirmationChannel(email)
    await channel.httpSend('verified', {}).finally(() => backendClient.removeChannel(channel))
  } catch {
    // Whoever waits can still sign in.
  }
}
