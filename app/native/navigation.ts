/*
 * Decides whether the web view may go to an address, and adds mode and platform to allowed web
 * pages elsewhere. guardNavigation sets this check before clicks, window.open, changes of
 * location, submitted forms and the Browser plugin of the phone. Refused addresses are logged and
 * go nowhere. fits compares one pattern with a host and path, isAllowed asks it for the whole
 * list, and withAppMode marks only what isAllowed lets through.
 */
import { interceptLocation, linkOf } from './leading'
import { nativeSettings } from './nativeSettings'
import { plugins } from './shell'

const guarded = ['http:', 'https:', 'file:', 'about:']
/** Where the application itself is served to its web view. */
const isLocal = (host: string) =>
  host === 'localhost' || host.endsWith('.localhost') || (host !== '' && host === location.hostname)

function fits(pattern: string, host: string, path: string): boolean {
  const slash = pattern.indexOf('/')
  // zorvex.example/legal/ is cut into the host and /legal/. A pattern without a slash has an empty
  // start and covers every path of its host.
  const [wanted, start] = slash < 0 ? [pattern, ''] : [pattern.slice(0, slash), pattern.slice(slash)]
  const domain = wanted.startsWith('*.') ? wanted.slice(2) : undefined
  // The dot put before the domain keeps hosts out that merely end in the same letters.
  const isHost = wanted === '*' || host === (domain ?? wanted) || (domain !== undefined && host.endsWith(`.${domain}`))
  if (!isHost || !start) return isHost
  // With a closing slash the pattern covers what lies below, but not /legal itself. Without one,
  // /terms covers itself and /terms/archive, but not /terms-old.
  return start.endsWith('/') ? path.startsWith(start) : path === start || path.startsWith(`${start}/`)
}

/** Pages of our own have no host in the address. Schemes of other applications are left to the phone. */
export function isAllowed(address: string, patterns: string[] = nativeSettings.allowed): boolean {
  const url = parse(address)
  if (!url || !guarded.includes(url.protocol)) return true
  const host = url.hostname.toLowerCase()
  return isLocal(host) || (host !== '' && patterns.some((pattern) => fits(pattern, host, url.pathname)))
}

/** Tells a page elsewhere that it is shown in the application. */
export function withAppMode(address: string, patterns?: string[]): string {
  const url = parse(address)
  // Unmarked addresses are returned as they came and not as url.href, which may be spelled
  // differently. Callers can thus compare the two to see whether anything was added.
  if (!url || !/^https?:$/.test(url.protocol) || isLocal(url.hostname) || !isAllowed(address, patterns)) return address
  const { searchParams } = url
  // A marked address comes through here unchanged, so it does no harm that the click listener
  // marks it and location.assign does so again.
  if (searchParams.has('mode') && searchParams.has('platform')) return address
  if (!searchParams.has('mode')) searchParams.set('mode', 'app')
  if (!searchParams.has('platform')) searchParams.set('platform', 'native')
  return url.href
}

/**
 * There is no base address, so /home gives undefined, which isAllowed takes for a page of our own.
 */
function parse(address: string): URL | undefined {
  try {
    return new URL(address)
  } catch {
    return undefined
  }
}

/**
 * Stricter than isAllowed: a relative address means nothing to a browser outside of the page, so
 * it is refused.
 */
const isBrowserAllowed = (address: string) => parse(address) !== undefined && isAllowed(address)

/** It opens pages outside of the web view, where nothing else here sees them. */
function wrapBrowser(): boolean {
  const browser = plugins().Browser
  if (!browser) return false
  // Page code can call this too, through __ngWrapBrowser, and a second wrapper would check
  // everything twice. True means wrapped, whether now or before.
  if (browser.__ngWrapped) return true
  const open = browser.open.bind(browser)
  browser.open = async (options) => {
    if (isBrowserAllowed(options.url)) return open(options)
    // The promise resolves with nothing, so a caller sees no error when an address is refused.
    return console.warn('[nav-guard] In-app browser blocked:', options.url)
  }
  browser.__ngWrapped = true
  return true
}

function stop(event: Event): void {
  event.preventDefault()
  event.stopPropagation()
}

/** Keeps the web view on our own pages, and on those that the build allows. */
export function guardNavigation(): void {
  const refuse = (address: string) => console.warn('[nav-guard] Blocked:', address)
  Object.assign(window, {
    __NG_ALLOWED: nativeSettings.allowed,
    // Passes on the address alone, so callers on window cannot bring patterns of their own.
    __ngIsAllowed: (address: string) => isAllowed(address),
    __ngTransform: (address: string) => withAppMode(address),
    __ngBrowserAllowed: isBrowserAllowed,
    __ngWrapBrowser: wrapBrowser,
  })

  // Listens while the event is captured, which is before the handlers on the link itself.
  document.addEventListener(
    'click',
    (event) => {
      const link = linkOf(event)
      // The page has led there by itself.
      if (!link || event.defaultPrevented) return
      const { href } = link
      if (!isAllowed(href)) {
        stop(event)
        return refuse(href)
      }
      const marked = withAppMode(href)
      // A file is fetched from its own address.
      if (marked === href || link.hasAttribute('download')) return
      // The link would lead to its unmarked address, so its own step is stopped and the marked one
      // is opened by script.
      stop(event)
      location.assign(marked)
    },
    true,
  )

  const open = window.open.bind(window)
  window.open = (url, ...more) => {
    // A window opened without an address has nothing to check or mark.
    if (!url) return open(url, ...more)
    if (isAllowed(String(url))) return open(withAppMode(String(url)), ...more)
    refuse(String(url))
    return null
  }

  if (!wrapBrowser()) {
    let tries = 0
    const waiting = setInterval(() => {
      // Stops once the plugin is wrapped, or at the 51st try in vain, after about five seconds.
      if (wrapBrowser() || ++tries > 50) clearInterval(waiting)
    }, 100)
  }

  interceptLocation((address, go) => (isAllowed(address) ? go(withAppMode(address)) : refuse(address)))

  document.addEventListener(
    'submit',
    (event) => {
      const form = event.target
      if (!(form instanceof HTMLFormElement)) return
      // Read as it is written, so a relative action still counts as our own page. The property
      // form.action would give a full address, or a field of that name. A form without an action
      // stays on its page.
      const action = form.getAttribute('action')
      if (!action) return
      if (isAllowed(action)) return form.setAttribute('action', withAppMode(action))
      stop(event)
      console.warn('[nav-guard] Blocked form submission:', action)
    },
    true,
  )
}
