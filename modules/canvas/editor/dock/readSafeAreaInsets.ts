export type SafeAreaInsets = { left: number; right: number; bottom: number }

/** How far notches and the bar for going home reach into the screen. Only styles know it, so an element is asked. */
export function readSafeAreaInsets(): SafeAreaInsets {
  if (typeof document === 'undefined') return { left: 0, right: 0, bottom: 0 }
  const probe = document.createElement('div')
  Object.assign(probe.style, {
    position: 'fixed',
    visibility: 'hidden',
    pointerEvents: 'none',
    width: '0',
    height: '0',
    paddingLeft: 'var(--safe-area-inset-left)',
    paddingRight: 'var(--safe-area-inset-right)',
    paddingBottom: 'var(--safe-area-inset-bottom)',
  })
  document.body.append(probe)
  const { paddingLeft, paddingRight, paddingBottom } = getComputedStyle(probe)
  probe.remove()
  const [left = 0, right = 0, bottom = 0] = [paddingLeft, paddingRight, paddingBottom].map(
    (padding) => Number.parseFloat(padding) || 0,
  )
  return { left, right, bottom }
}
