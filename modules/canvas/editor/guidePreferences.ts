import type { RulerUnit } from '~/modules/canvas/document/rulerUnits'
import { createObservable } from '~/shared/editor/observable'

type Rulers = { isShown: boolean; unit: RulerUnit }

type GuidePreferences = { showGuides: boolean; lockGuides: boolean; paperRulers: Rulers; screenRulers: Rulers }

const storageKey = 'canvas-guides'

function stored(): Partial<GuidePreferences> {
  try {
    return JSON.parse(localStorage.getItem(storageKey) ?? '{}')
  } catch {
    return {}
  }
}

/** How this browser shows guides and rulers, in every design. */
export const guidePreferences = createObservable<GuidePreferences>({
  showGuides: true,
  lockGuides: false,
  paperRulers: { isShown: true, unit: 'mm' },
  screenRulers: { isShown: false, unit: 'px' },
  ...stored(),
})

export function setGuidePreferences(changes: Partial<GuidePreferences>): void {
  guidePreferences.set({ ...guidePreferences.get(), ...changes })
  try {
    localStorage.setItem(storageKey, JSON.stringify(guidePreferences.get()))
  } catch {
    // They hold until the page is closed.
  }
}
