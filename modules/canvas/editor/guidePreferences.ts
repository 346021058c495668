import { createObservable } from '~/shared/editor/observable'

type GuidePreferences = { showGuides: boolean; lockGuides: boolean }

const storageKey = 'canvas-guides'

function stored(): Partial<GuidePreferences> {
  try {
    return JSON.parse(localStorage.getItem(storageKey) ?? '{}')
  } catch {
    return {}
  }
}

/** How this browser shows guides, in every design. */
export const guidePreferences = createObservable<GuidePreferences>({ showGuides: true, lockGuides: false, ...stored() })

export function setGuidePreferences(changes: Partial<GuidePreferences>): void {
  guidePreferences.set({ ...guidePreferences.get(), ...changes })
  try {
    localStorage.setItem(storageKey, JSON.stringify(guidePreferences.get()))
  } catch {
    // They hold until the page is closed.
  }
}
