import { backendClient } from '~/packages/db/backendClient'

/** Where pages wait that cannot go on before an address is confirmed. */
export const confirmationChannel = (email: string) =>
  backendClient.channel(`email-verify:${email.trim().toLowerCase()}`, {
    config: { private: true, broadcast: { self: false } },
  })

/** Tells them that it is. Tokens stay here: tabs of one browser share them, and another device signs in itself. */
export async function tellWaitingPages(email: string): Promise<void> {
  const channel = confirmationChannel(email)
  try {
    await backendClient.realtime.setAuth()
    await channel.httpSend('verified', {})
  } catch {
    // Whoever waits can still sign in.
  } finally {
    await backendClient.removeChannel(channel)
  }
}
