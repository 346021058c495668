import { colorProfiles, currentColorProfile, setColorProfile } from './colorProfiles'
import type { Cmyk } from './colorValue'
import { colorValueToHex } from './colorText'

/** Shows in the browser's console how each profile shows the same inks. */
export function compareColorProfiles(c: number, m: number, y: number, k: number): void {
  const inks: Cmyk = { c, m, y, k }
  console.group(`[COLOR] Comparing profiles for CMYK(${c}, ${m}, ${y}, ${k})`)
  console.table(
    colorProfiles.map(({ name, convert }) => {
      const color = convert(inks)
      return { profile: name, rgb: `rgb(${color.r}, ${color.g}, ${color.b})`, hex: colorValueToHex(color) }
    }),
  )
  console.groupEnd()
}

const samples: [number, number, number, number][] = [
  [100, 0, 0, 0],
  [0, 100, 0, 0],
  [0, 0, 100, 0],
  [75, 68, 67, 90],
  [0, 0, 0, 50],
  [85, 50, 0, 0],
]

const colorProfile = {
  current: currentColorProfile,
  list() {
    console.group('[COLOR] Available profiles:')
    console.groupEnd()
    return colorProfiles.map(({ id }) => id)
  },
  set: setColorProfile,
  compare: compareColorProfiles,
  test() {
    console.group('[COLOR] Profile comparison tests')
    for (const sample of samples) compareColorProfiles(...sample)
    console.groupEnd()
  },
}

type Consoles = { VELLIX?: { colorProfile?: typeof colorProfile } }

/** For whoever looks into a colour: `VELLIX.colorProfile` in the browser's console. */
export function installColorProfileConsole(): void {
  if (typeof window === 'undefined') return
  const install = (target: Window & Consoles) => (target.VELLIX = { ...target.VELLIX, colorProfile })
  install(window)
  try {
    if (window.parent !== window) install(window.parent)
  } catch {
    // A page of another site keeps its window to itself.
  }
}
