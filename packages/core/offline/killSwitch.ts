/** A file of the host, with which operators take the service worker out of every browser without a release. */
const KILL_SWITCH_URL = '/sw-kill.json'

/** Only a clear yes counts: a file that is missing or cannot be read switches nothing off. */
export async function isSwitchedOff(): Promise<boolean> {
  try {
    const answer = await fetch(KILL_SWITCH_URL, { cache: 'no-store' })
    return answer.ok && (await answer.json()).kill === true
  } catch {
    return false
  }
}
