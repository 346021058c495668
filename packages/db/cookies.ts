/** The cookies of the page, read and written by name. */
export type Cookies = {
  get: (name: string) => string | undefined
  /** A lifetime in seconds; 0 removes the cookie. With a domain its subdomains see the cookie as well. */
  set: (name: string, value: string, lifetime: number, domain?: string) => void
  names: () => string[]
}

const pairs = (): [name: string, value: string][] =>
  document.cookie
    .split('; ')
    .filter(Boolean)
    .map((pair) => {
      const [name = '', ...value] = pair.split('=')
      return [name, value.join('=')]
    })

export const pageCookies: Cookies = {
  get(name) {
    const value = pairs().find(([key]) => key === name)?.[1]
    try {
      return value && decodeURIComponent(value)
    } catch {
      return value
    }
  },
  set(name, value, lifetime, domain) {
    const place = domain ? `; domain=${domain}` : ''
    const secure = location.protocol === 'https:' ? '; secure' : ''
    document.cookie = `${name}=${encodeURIComponent(value)}; path=/; max-age=${lifetime}; samesite=lax${place}${secure}`
  },
  names: () => pairs().map(([name]) => name),
}

/** The domain whose subdomains share cookies, when the page stands on one of them. */
export function sharedCookieDomain(host: string, platformDomain: string | undefined): string | undefined {
  const isShared = platformDomain && (host === platformDomain || host.endsWith(`.${platformDomain}`))
  return isShared ? `.${platformDomain}` : undefined
}
