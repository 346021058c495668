import type { CDPSession, Page } from '@playwright/test'
import { signIn } from '../signIn'
import type { Place } from './addresses'

/** How people see pages: at a desk in light colours, and on a phone in dark ones. */
export const desk = { viewport: { width: 1440, height: 900 }, colorScheme: 'light', hasTouch: false } as const
export const phone = { viewport: { width: 390, height: 844 }, colorScheme: 'dark', hasTouch: true } as const
type Look = { viewport: { width: number; height: number }; colorScheme: 'light' | 'dark'; hasTouch: boolean }

const browsers = new WeakMap<Page, CDPSession>()

export async function turnTo(page: Page, { viewport, colorScheme, hasTouch }: Look) {
  await page.setViewportSize(viewport)
  // What one session asks for holds until the same one takes it back.
  const browser = browsers.get(page) ?? (await page.context().newCDPSession(page))
  browsers.set(page, browser)
  await browser.send('Emulation.setTouchEmulationEnabled', { enabled: hasTouch })
  await page.emulateMedia({ colorScheme, reducedMotion: 'reduce' })
}

/** Waits until a page stands: nothing has been added for a moment, and no skeleton waits. */
export const settle = (page: Page) =>
  page.evaluate(async () => {
    const begun = performance.now()
    let changed = begun
    const watcher = new MutationObserver(() => (changed = performance.now()))
    watcher.observe(document.body, { childList: true, subtree: true })
    const isShown = (selector: string) =>
      [...document.querySelectorAll(selector)].some((part) => part.getClientRects().length > 0)
    // The former page stays until the next one is there. Another record of the same kind takes over its place.
    const isNext = () =>
      isShown(':is(main, h1, form, [role=application]):not([data-former], [data-former] *)') ||
      performance.now() - begun > 6_000
    const isStanding = () => performance.now() - changed > 250 && isNext() && !isShown('[class*="animate-skeleton"]')
    while (!isStanding() && performance.now() - begun < 10_000) await new Promise((resolve) => setTimeout(resolve, 50))
    watcher.disconnect()
  })

const who = new WeakMap<Page, Place['as']>()

/**
 * Goes on to an address as a link would: the application stays, only the address changes. Editors and pages for visitors
 * are loaded. False where it leads to a page that has an address of its own.
 */
export async function walkTo(page: Page, { address, as }: Place): Promise<boolean> {
  if (as !== 'visitor' && who.get(page) !== as) await signIn(page, as, '/settings/offline')
  who.set(page, as)
  if (as === 'visitor' || address.includes('?')) await page.goto(address)
  else {
    await page.evaluate((to) => {
      for (const main of document.querySelectorAll('main')) main.dataset.former = ''
      history.pushState({ idx: 0, key: to }, '', to)
      dispatchEvent(new PopStateEvent('popstate', { state: history.state }))
    }, address)
  }
  await settle(page)
  return address.startsWith(new URL(page.url()).pathname)
}
