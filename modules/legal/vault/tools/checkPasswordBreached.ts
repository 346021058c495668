import { NoBreachService, type RequestRange } from './breachService'
import { groupByPassword } from './vaultHealthReport'

export type BreachResult = { breached: boolean; count: number }

const askServer: RequestRange = async (prefix) => (await import('./requestRange')).requestRange(prefix)

async function sha1(text: string): Promise<string> {
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-1', new TextEncoder().encode(text)))
  return Array.from(digest, (byte) => byte.toString(16).padStart(2, '0'))
    .join('')
    .toUpperCase()
}

/** Whether a password is known to have leaked. Neither it nor its whole hash leaves the browser. */
export async function checkPasswordBreached(password: string, request = askServer): Promise<BreachResult> {
  const hash = await sha1(password)
  const answer = await request(hash.slice(0, 5))
  if (!answer.ok) throw new Error(`HIBP range query failed: ${answer.status}`)
  for (const line of (await answer.text()).split('\n')) {
    const [suffix, count] = line.trim().split(':')
    if (suffix?.toUpperCase() === hash.slice(5)) return { breached: Number(count) > 0, count: Number(count) || 0 }
  }
  return { breached: false, count: 0 }
}

/** Each distinct password is asked for once. Items without an entry could not be checked: they are not safe by that. */
export async function checkPasswordsBreached(
  items: { itemId: string; password: string }[],
  { concurrency = 4, request = askServer }: { concurrency?: number; request?: RequestRange } = {},
): Promise<Map<string, BreachResult>> {
  const results = new Map<string, BreachResult>()
  const distinct = groupByPassword(items.filter(({ password }) => password))
  const groups = distinct.entries()
  const work = async () => {
    // All of them take from the same list.
    for (const [password, ids] of groups) {
      try {
        const result = await checkPasswordBreached(password, request)
        for (const id of ids) results.set(id, result)
      } catch (error) {
        if (error instanceof NoBreachService) throw error
      }
    }
  }
  await Promise.all(Array.from({ length: Math.min(concurrency, distinct.size) }, work))
  return results
}
