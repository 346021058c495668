import { platform } from './shell'

type AreaWindow = Window & {
  /** The heights of the bars of the phone, told anew whenever they change. */
  __capSafeAreaTop?: number
  __capSafeAreaBottom?: number
  /** False where the system keeps the web view clear of the bars by itself. */
  __cap_edge_inset?: boolean
  __cap_safe_area_style?: HTMLStyleElement
}

const styleId = '__cap_safe_area_style'
/** Rounding, and lines between the bars and the page. */
const tolerance = 24

const heightOf = (value: unknown) => (typeof value === 'number' && value > 0 ? value : 0)

/** Keeps the page clear of the bars of an Android phone. The web view of an iPhone tells its styles of them by itself. */
export function padSafeArea(): void {
  if (platform() !== 'android') return
  const area: AreaWindow = window

  function measure(): void {
    const root = document.documentElement
    const [top, bottom] = [heightOf(area.__capSafeAreaTop), heightOf(area.__capSafeAreaBottom)]
    if (area.__cap_edge_inset === undefined && top + bottom > 0 && innerHeight > 0) {
      area.__cap_edge_inset = Math.abs(screen.height - innerHeight - (top + bottom)) >= tolerance
    }
    const inset = (side: string, height: number) => {
      if (area.__cap_edge_inset === false) return '0px'
      return height > 0 ? `${height}px` : `env(safe-area-inset-${side}, 0px)`
    }
    const sizes = {
      '--cap-safe-area-top': inset('top', top),
      '--cap-safe-area-bottom': inset('bottom', bottom),
      '--cap-safe-area-left': 'env(safe-area-inset-left, 0px)',
      '--cap-safe-area-right': 'env(safe-area-inset-right, 0px)',
      '--safe-area-top': inset('top', top),
      '--safe-area-bottom': inset('bottom', bottom),
    }
    for (const [name, size] of Object.entries(sizes)) root.style.setProperty(name, size)
    if (area.__cap_safe_area_style) return
    const style = document.createElement('style')
    style.id = styleId
    // Editors that fill the phone set the first variable to nothing, and draw under its edges themselves.
    style.textContent = `body{padding:var(--inset-top,var(--cap-safe-area-top)) var(--cap-safe-area-right) var(--inset-bottom,var(--cap-safe-area-bottom)) var(--cap-safe-area-left)!important}`
    ;(document.head ?? root).append(style)
    area.__cap_safe_area_style = style
  }

  addEventListener('resize', measure)
  if (document.documentElement) return measure()
  // Some phones run this before the page has anything in it.
  const beginning = new MutationObserver(() => {
    beginning.disconnect()
    measure()
  })
  beginning.observe(document, { childList: true })
}
