/** By which the page was opened. The sign-in may have led on from there. */
export const launchAddress = (): string => performance.getEntriesByType('navigation')[0]?.name ?? ''

/**
 * Whether the address may come from an application that shows our editors within itself: all else of the link to it is fetched only
 * then. Pages within other pages have none, so that it is reached by that application alone.
 */
export const isBridgeAsked = (): boolean =>
  window.parent === window && /[?&](mobile|app)=/.test(launchAddress() + location.search)
