/** Does `lead` in place of going to an address. It may still go there, by `go`. */
type Lead = (address: string, go: (address: string) => void) => void

/** Stands between the page's scripts and other addresses. What a web view does not let change stays as it is. */
export function interceptLocation(lead: Lead): void {
  const attempt = (change: () => void) => {
    try {
      change()
    } catch {
      // The application itself still decides where its web view goes.
    }
  }
  for (const name of ['assign', 'replace'] as const) {
    attempt(() => {
      const go = location[name].bind(location)
      location[name] = (address) => lead(String(address), go)
    })
  }
  attempt(() => {
    const own = Object.getOwnPropertyDescriptor(location, 'href')
    const former = own ?? Object.getOwnPropertyDescriptor(Location.prototype, 'href')
    const go = (address: string) => former?.set?.call(location, address)
    Object.defineProperty(location, 'href', {
      configurable: true,
      get: () => former?.get?.call(location),
      set(address: unknown) {
        lead(String(address), go)
      },
    })
  })
}

/** The link that was clicked, or that holds what was. */
export function linkOf({ target }: Event): HTMLAnchorElement | null {
  const link = target instanceof Element ? target.closest('a') : null
  return link instanceof HTMLAnchorElement && link.href ? link : null
}
