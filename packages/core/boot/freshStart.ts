/** As long as a page that is left may wait for the next one. Whoever stays, as with a download, is helped after that. */
const patience = 15_000
let watching = 0
let leftAt = -patience
const noteLeaving = () => {
  leftAt = performance.now()
}

/**
 * Notes whether somebody leaves while parts of the page are loading, until the answer is called: some browsers keep no page
 * for "Back" that listens longer.
 */
export function watchLeaving(): () => void {
  if (watching++ === 0) addEventListener('beforeunload', noteLeaving)
  return () => {
    if (--watching === 0) removeEventListener('beforeunload', noteLeaving)
  }
}

/**
 * Waits while the page is being left. Firefox refuses what it still loads, which is no lost release: to start anew would end
 * the way to the next page.
 */
export async function untilStaying(): Promise<void> {
  const rest = leftAt + patience - performance.now()
  if (rest > 0) await new Promise((resolve) => setTimeout(resolve, rest))
}

/** Without the server a reload would leave the person with nothing. */
export async function isServerThere(): Promise<boolean> {
  return fetch('/', { method: 'HEAD', cache: 'no-store' }).then(
    (response) => response.ok,
    () => false,
  )
}

/** Whether the server gives out another release than the one in this window: its page document then names other files. */
export async function isReplaced(): Promise<boolean> {
  const entry = document.querySelector('script[type="module"][src], link[rel="modulepreload"]')
  const file = entry?.getAttribute('src') ?? entry?.getAttribute('href')
  if (!file) return false
  const page = await fetch(location.pathname, { cache: 'no-store', headers: { accept: 'text/html' } }).then(
    (response) => (response.ok ? response.text() : ''),
    () => '',
  )
  return page !== '' && !page.includes(file)
}

const attempt = async (work: () => Promise<unknown>) => {
  try {
    await work()
  } catch {
    // A reload must not wait for a browser that refuses to clean up.
  }
}

/** Deletes what earlier releases left in the browser's caches: the product's own, or everything. */
export async function deleteCaches(which: 'own' | 'all'): Promise<void> {
  await attempt(async () => {
    const names = (await caches.keys()).filter((name) => which === 'all' || name.startsWith('zorvex-'))
    await Promise.all(names.map((name) => caches.delete(name)))
  })
}

export async function removeServiceWorkers(): Promise<void> {
  await attempt(async () => {
    const workers = await navigator.serviceWorker.getRegistrations()
    await Promise.all(workers.map((worker) => worker.unregister()))
  })
}

const marks = ['_boot', '_lzr'] as const

/** Loads the page anew under an address that no cache knows. Another page than this one can be left by going back. */
export function reloadPastCaches(mark: (typeof marks)[number], address = location.href): void {
  try {
    const target = new URL(address, location.href)
    const isSamePage = target.href === location.href
    target.searchParams.set(mark, String(Date.now()))
    if (isSamePage) location.replace(target)
    else location.assign(target)
  } catch {
    location.reload()
  }
}

/** Takes the marks of a reload out of the address again: they mean nothing to whoever gets the link. */
export function dropReloadMarks(): void {
  const address = new URL(location.href)
  const { searchParams } = address
  if (!marks.some((mark) => searchParams.has(mark))) return
  for (const mark of marks) searchParams.delete(mark)
  history.replaceState(history.state, '', address)
}
