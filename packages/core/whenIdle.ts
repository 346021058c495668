/** Does something once the page has nothing else to do, and after `longest` milliseconds in any case. */
export function whenIdle(work: () => void, longest: number): void {
  if ('requestIdleCallback' in window) requestIdleCallback(() => work(), { timeout: longest })
  else setTimeout(work, Math.min(longest / 3, 1500))
}
