/*
 * Runs the sections of the phone application against a stubbed Capacitor object, and checks what
 * they hand to its plugins or leave on the page. The listeners and wrappers that they put on
 * window are not taken off between tests, so later tests run with those of earlier ones in place.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { tellAppConfig } from './appConfig'
import { followBackButton } from './backButton'
import { nameOf, safeName, saveDownloads } from './downloads'
import { watchFirstUpdate } from './firstUpdate'
import { guardNavigation, isAllowed, withAppMode } from './navigation'
import { nativeSettings } from './nativeSettings'
import { padSafeArea } from './safeArea'

/**
 * The object with the plugins is not copied, so a test can add one to it after this call.
 */
const phone = (Plugins: object, name = 'android') =>
  vi.stubGlobal('Capacitor', { Plugins, isNativePlatform: () => true, getPlatform: () => name })

// Refusing and failing are logged as warnings, and several tests bring them about on purpose.
beforeEach(() => vi.spyOn(console, 'warn').mockReturnValue())
// Runs after a failed test too, so the next one does not begin with a clock that stands still.
afterEach(() => vi.useRealTimers())

/**
 * One pattern of each form: a path without and with a closing slash, a domain with all below it,
 * and a bare host.
 */
const patterns = ['zorvex.example/terms', 'zorvex.example/legal/', '*.files.example', 'accounts.google.com']

// The refused addresses come close to a pattern on purpose. otherfiles.example ends in
// files.example but has no dot before it, and accounts.google.com.other.example only begins with
// an allowed host.
it.each([
  ['/create/editor', true],
  ['http://localhost/home', true],
  ['tel:+4722334455', true],
  ['https://zorvex.example/terms/archive', true],
  ['https://zorvex.example/terms-old', false],
  ['https://zorvex.example/legal/dpa', true],
  ['https://zorvex.example/legal', false],
  ['https://zorvex.example/pricing', false],
  ['https://files.example/a', true],
  ['https://eu.store.files.example/a', true],
  ['https://otherfiles.example', false],
  ['https://accounts.google.com.other.example', false],
  ['file:///etc/hosts', false],
])('lets the web view open %s: %s', (address, isOpen) => {
  expect(isAllowed(address, patterns)).toBe(isOpen)
})

it('tells other pages of the application, and changes no other address', () => {
  const marked = (address: string) => withAppMode(address, patterns)
  // The mode that is there already is kept, and only the missing platform is added, before the
  // fragment.
  expect(marked('https://zorvex.example/terms?mode=print#a')).toBe(
    'https://zorvex.example/terms?mode=print&platform=native#a',
  )
  // Each stays as it is for a reason of its own: no full address, a local host, a host that is not
  // allowed, and a scheme other than http.
  for (const address of ['/home', 'http://localhost/home', 'https://other.example/', 'blob:http://localhost/1'])
    expect(marked(address)).toBe(address)
})

it('opens the browser above the page for allowed addresses only, also where it arrives late', async () => {
  // Has to come before guardNavigation, whose interval would otherwise run on the real clock.
  vi.useFakeTimers()
  const open = vi.fn(async () => undefined)
  const Plugins: Record<string, object> = {}
  phone(Plugins)
  // There is no Browser plugin yet, so the first try to wrap it fails and the interval of 100
  // milliseconds begins. A single tick then finds the plugin.
  guardNavigation()
  const Browser = { open }
  Plugins.Browser = Browser
  vi.advanceTimersByTime(100)
  // Read from the plugin again, because wrapping has replaced the method there. The constant open
  // is still the bare spy, and records only what was let through.
  const go = Browser.open as (options: { url: string }) => Promise<void>
  await go({ url: 'https://other.example' })
  await go({ url: 'https://accounts.google.com/signin' })
  expect(open.mock.calls).toEqual([[{ url: 'https://accounts.google.com/signin' }]])
})

// A lone slash turns into a lone underscore, which counts as no name at all.
it.each([
  ['a:b/c?.pdf', 'a_b_c_.pdf'],
  ['/', 'download'],
  ['', 'download'],
])('names the file %o %s', (name, safe) => expect(safeName(name)).toBe(safe))

// font/woff is missing from the table of endings, so its name goes without one.
it.each([
  ['data:application/pdf;base64,AA==', 'download.pdf'],
  ['data:font/woff,A', 'download'],
  ['https://files.example/a/report.pdf?token=1', 'report.pdf'],
])('names what lies at %s', (address, name) => expect(nameOf(address)).toBe(name))

it('hands files to the phone, and says when one could not be kept', async () => {
  const written: { path: string; data: string }[] = []
  const Filesystem = {
    writeFile: async (file: { path: string; data: string }) => {
      // Failing for one name only lets the same stub serve both outcomes.
      if (file.path === 'full.txt') throw new Error('The phone is full')
      written.push(file)
      return { uri: `file://${file.path}` }
    },
  }
  const share = vi.fn(async () => undefined)
  phone({ Filesystem, Share: { share } })
  const failed = vi.fn()
  vi.stubGlobal('__cap_dl_failed', failed)
  saveDownloads()
  const save = window.__cap_dl_save!
  // The view covers the two middle bytes, 65 and 66. Writing its whole buffer would add 1 and 2,
  // and the text read back would no longer be AB.
  expect(await save(new Uint8Array([1, 65, 66, 2]).subarray(1, 3), 'a.txt')).toEqual({ ok: true, uri: 'file://a.txt' })
  expect(atob(written[0]!.data)).toBe('AB')
  vi.stubGlobal('__cap_share_title', () => 'Lagre eller del')
  // Only the next call is refused, so the shares after it succeed again.
  share.mockRejectedValueOnce(new Error('Share canceled'))
  expect(await save(new Blob(['A']), 'b.txt')).toEqual({ ok: true, uri: 'file://b.txt', cancelled: true })
  expect(share).toHaveBeenLastCalledWith(expect.objectContaining({ dialogTitle: 'Lagre eller del' }))
  expect([await save('', 'c'), await save(7, 'c')]).toEqual([
    { ok: false, error: 'no-payload' },
    { ok: false, error: 'unsupported-payload' },
  ])

  // Makes a new Response for each call, since a body can be read only once.
  vi.stubGlobal('fetch', async () => new Response('A'))
  // The link is never put into the document, so no listener there hears of it and only the
  // replaced click method can catch it.
  const link = document.createElement('a')
  link.href = 'blob:http://localhost/1'
  for (const name of ['picture.png', 'full.txt']) {
    link.download = name
    link.click()
  }
  // click returns before anything is written, so the results are waited for. The single entry also
  // shows that picture.png was not reported as failed.
  await vi.waitFor(() => expect(failed.mock.calls).toEqual([['full.txt']]))
  await vi.waitFor(() => expect(written.at(-1)?.path).toBe('picture.png'))
})

it('pads the page beside the bars of a phone, unless the phone does', () => {
  const size = (side: string) => document.documentElement.style.getPropertyValue(`--cap-safe-area-${side}`)
  phone({}, 'ios')
  padSafeArea()
  expect(size('top')).toBe('')
  phone({})
  // The web view is as tall as the screen while the bars take 48. The difference of 48 reaches the
  // tolerance of 24, so the page has to pad itself. The top bar has no height and falls back to
  // env().
  vi.stubGlobal('screen', { height: innerHeight })
  vi.stubGlobal('__capSafeAreaTop', 0)
  vi.stubGlobal('__capSafeAreaBottom', 48)
  padSafeArea()
  expect([size('top'), size('bottom')]).toEqual(['env(safe-area-inset-top, 0px)', '48px'])
  // The decision is made once and kept on window, so it must be forgotten before another screen
  // can be measured.
  Reflect.deleteProperty(window, '__cap_edge_inset')
  // Now 58 are missing from the screen and the bars explain 48 of them. The remaining 10 are below
  // 24, so the phone keeps the page clear and no padding is needed.
  vi.stubGlobal('screen', { height: innerHeight + 58 })
  window.dispatchEvent(new Event('resize'))
  expect([size('top'), size('bottom')]).toEqual(['0px', '0px'])
  expect(document.querySelectorAll('#__cap_safe_area_style')).toHaveLength(1)
})

it('shows the first update until it is skipped, and never again for this release', async () => {
  vi.useFakeTimers()
  // Set before tellAppConfig, which turns updates on only for a version that is not empty.
  nativeSettings.version = '7.0.0'
  tellAppConfig()
  const listeners = new Map<string, (news: { percent?: number }) => void>()
  const tell = (event: string, news = {}) => listeners.get(event)?.(news)
  const said: unknown[] = []
  vi.stubGlobal('webkit', { messageHandlers: { otaGuard: { postMessage: (message: object) => said.push(message) } } })
  const addListener = vi.fn((event: string, listener: () => void) => listeners.set(event, listener))
  phone({ CapacitorUpdater: { current: async () => ({ bundle: { id: 'builtin' } }), addListener } }, 'ios')
  watchFirstUpdate()
  // Lets the promise of current() settle, since the listeners are added only after it.
  await vi.advanceTimersByTimeAsync(0)
  tell('download', { percent: 12 })
  // A download has begun, so appReady does not end the watch. The failure does not end it either,
  // and the timer for skipping runs on.
  tell('appReady')
  tell('downloadFailed')
  vi.advanceTimersByTime(60_000)
  Reflect.get(window, '__otaGuardSkip')()
  // Comes after the skip and must leave no message.
  tell('download', { percent: 40 })
  expect(said).toEqual([
    { action: 'progress', percent: 12 },
    { action: 'failed', percent: 0 },
    { action: 'skippable', percent: 0 },
    { action: 'hide', percent: 0 },
  ])
  addListener.mockClear()
  // The skip has stored 7.0.0 as done, so this call returns before it asks the updater.
  watchFirstUpdate()
  await vi.advanceTimersByTimeAsync(0)
  expect(addListener).not.toHaveBeenCalled()
})

it('lets the page answer the back button first', () => {
  let press: (state: { canGoBack: boolean }) => void = () => undefined
  const exitApp = vi.fn()
  phone({ App: { addListener: (_: string, listener: typeof press) => (press = listener), exitApp } })
  followBackButton()
  const handler = vi.fn<() => unknown>()
  vi.stubGlobal('__nativeBackHandler', handler)
  // The handler returns undefined, and anything but false means that the page has dealt with the
  // press.
  press({ canGoBack: false })
  expect(exitApp).not.toHaveBeenCalled()
  // Used up in order by the next two presses: the first hands the press back, the second throws.
  // Neither may keep the person in the application, hence two exits.
  handler.mockReturnValueOnce(false).mockImplementationOnce(() => {
    throw new Error('The page is broken')
  })
  press({ canGoBack: false })
  press({ canGoBack: false })
  expect(exitApp).toHaveBeenCalledTimes(2)
})
