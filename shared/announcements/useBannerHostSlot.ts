import { useState, useSyncExternalStore } from 'react'

/** Whoever would show the strip, in the order of their coming. */
let hosts: { listen: () => void }[] = []

function change(next: typeof hosts) {
  hosts = next
  for (const { listen } of hosts) listen()
}

function createHost() {
  let own: (typeof hosts)[number] | undefined
  return {
    subscribe(listen: () => void) {
      const host = { listen }
      own = host
      change([...hosts, host])
      return () => change(hosts.filter((other) => other !== host))
    },
    isFirst: () => own !== undefined && hosts[0] === own,
  }
}

/** True for one of all hosts on the page, so that announcements stand there once. When it goes, the next one has them. */
export function useBannerHostSlot(): boolean {
  const [host] = useState(createHost)
  return useSyncExternalStore(host.subscribe, host.isFirst)
}
