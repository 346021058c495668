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

/** Reloads under an address that no cache knows, in the same place of the history. */
export function reloadPastCaches(parameter: '_boot' | '_lzr'): void {
  try {
    const address = new URL(location.href)
    address.searchParams.set(parameter, String(Date.now()))
    location.replace(address)
  } catch {
    location.reload()
  }
}
