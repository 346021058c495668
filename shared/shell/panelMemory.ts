import { useState } from 'react'
import { localText, readJson } from '~/packages/db/textStore'
import type { SectionId } from '~/shared/nav/places'

type Shown = Partial<Record<SectionId, boolean>>

const key = 'zorvex:panels'

/** Whether the panel of each section is shown, as the person left it. Sections they never touched follow the page. */
export function usePanelMemory(section: SectionId | undefined, startsWide: boolean) {
  const [shown, setShown] = useState<Shown>(() => readJson<Shown>(localText.get(key)) ?? {})
  const isShown = section !== undefined && (shown[section] ?? !startsWide)
  const show = (next: boolean) => {
    if (!section) return
    const all = { ...shown, [section]: next }
    setShown(all)
    localText.set(key, JSON.stringify(all))
  }
  return [isShown, show] as const
}
