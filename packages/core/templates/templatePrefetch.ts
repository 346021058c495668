import { nativeAppConfig } from '~/packages/core/boot/nativeAppConfig'
import { buildSettings } from '~/packages/core/buildSettings'

const mostAhead = 24
const atOnce = 4

export type PrefetchHandle = { url: string; controller: AbortController; cleanup: () => void }

const done = new Set<string>()
const running = new Map<string, PrefetchHandle>()
let waiting: string[] = []

const log = (event: string, detail?: unknown) => console.debug('[template-prefetch]', event, detail ?? '')

/** The phone application decides, else the build. */
export function isTemplatePrefetchEnabled(): boolean {
  const { enableTemplatePrefetch: choice } = nativeAppConfig()
  if (choice === undefined) return buildSettings.isTemplatePrefetchOn
  return String(choice) === 'true' || (String(choice) !== 'false' && buildSettings.isTemplatePrefetchOn)
}

function isNetworkPoor(): boolean {
  const { connection } = navigator as Navigator & { connection?: { saveData?: boolean; effectiveType?: string } }
  return connection?.saveData === true || /2g/.test(connection?.effectiveType ?? '')
}

/** Fetches a picture into the browser's cache, behind everything that the page itself asks for. */
export function startImagePrefetch(url: string): PrefetchHandle {
  const hint = document.createElement('link')
  Object.assign(hint, { rel: 'prefetch', as: 'image', fetchPriority: 'low', href: url })
  document.head.append(hint)
  const controller = new AbortController()
  const handle = { url, controller, cleanup: () => hint.remove() }
  running.set(url, handle)

  const image = new Image()
  Object.assign(image, { decoding: 'async', fetchPriority: 'low', loading: 'eager' })
  image.referrerPolicy = 'no-referrer-when-downgrade'
  const finish = (event: string) => () => {
    log(event, url)
    done.add(url)
    running.delete(url)
    pump()
  }
  image.onload = finish('hit')
  image.onerror = finish('err')
  controller.signal.addEventListener('abort', () => {
    image.onload = image.onerror = null
    image.src = ''
    running.delete(url)
  })
  image.src = url
  return handle
}

function pump(): void {
  while (running.size < atOnce) {
    const url = waiting.shift()
    if (!url) return
    startImagePrefetch(url)
  }
}

function whenIdle(work: () => void): void {
  if ('requestIdleCallback' in window) requestIdleCallback(work, { timeout: 1000 })
  else setTimeout(work, 50)
}

/** Queues the first pictures of a gallery that is about to be seen, each of them once a page. */
export function enqueueTemplatePrefetch(urls: string[], { lookAhead = mostAhead }: { lookAhead?: number } = {}): void {
  if (typeof window === 'undefined' || !isTemplatePrefetchEnabled()) return
  if (isNetworkPoor()) return log('skip-network')
  const isNew = (url: string) => url !== '' && !done.has(url) && !running.has(url) && !waiting.includes(url)
  const taken = [...new Set(urls)].filter(isNew).slice(0, Math.min(Math.max(lookAhead, 0), mostAhead))
  if (taken.length === 0) return
  log('enqueue', taken.length)
  waiting.push(...taken)
  whenIdle(pump)
}

/** Stops what has not arrived yet: nobody looks at that gallery any more. */
export function cancelTemplatePrefetch(urls: string[]): void {
  waiting = waiting.filter((url) => !urls.includes(url))
  for (const url of urls) {
    const handle = running.get(url)
    handle?.controller.abort()
    handle?.cleanup()
  }
}
