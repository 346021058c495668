import { callFunction } from '~/packages/db/callFunction'
import { NoBreachService, type RequestRange } from './breachService'

/** By our own server: pages reach no others. */
export const requestRange: RequestRange = async (prefix) => {
  const { isConnected, status = 0, range = '' } = await callFunction('password-range', { prefix })
  if (!isConnected) throw new NoBreachService('Leaks are not checked')
  return { ok: status === 200, status, text: async () => range }
}
