import { nativeAppConfig } from '~/packages/core/boot/nativeAppConfig'
import { buildSettings } from '~/packages/core/buildSettings'
import { whenIdle } from '~/packages/core/whenIdle'

const mostAhead = 24
const atOnce = 4

const asked = new Set<string>()
let waiting: string[] = []
let running = 0

/** The phone application decides, else the build. */
function isTemplatePrefetchEnabled(): boolean {
  const choice = String(nativeAppConfig().enableTemplatePrefetch)
  return choice === 'true' || (choice !== 'false' && buildSettings.isTemplatePrefetchOn)
}

function isNetworkPoor(): boolean {
  const { connection } = navigator as Navigator & { connection?: { saveData?: boolean; effectiveType?: string } }
  return connection?.saveData === true || /2g/.test(connection?.effectiveType ?? '')
}

/** Pictures come into the browser's cache, a few at once, behind everything that the page itself asks for. */
function pump(): void {
  for (const url of waiting.splice(0, atOnce - running)) {
    running += 1
    const image = new Image()
    const finish = () => {
      running -= 1
      pump()
    }
    Object.assign(image, { decoding: 'async', fetchPriority: 'low', onload: finish, onerror: finish, src: url })
  }
}

/** Queues the first pictures of a gallery that may be seen soon, each of them once a page. */
export function enqueueTemplatePrefetch(urls: string[], { lookAhead = mostAhead }: { lookAhead?: number } = {}): void {
  if (!isTemplatePrefetchEnabled() || isNetworkPoor()) return
  const taken = [...new Set(urls)].filter((url) => url && !asked.has(url)).slice(0, Math.min(lookAhead, mostAhead))
  for (const url of taken) asked.add(url)
  waiting = [...waiting, ...taken]
  whenIdle(pump, 1000)
}
