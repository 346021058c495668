import type { RulerUnit } from '~/modules/canvas/document/rulerUnits'
import { pageUnits } from '~/packages/core/documents/pageUnits'
import { useObservable, usePart } from '~/shared/editor/observable'
import { guidePreferences, setGuidePreferences } from './guidePreferences'
import type { OpenDesign } from './openDesign'

/** The rulers of the open page: pages for paper have them from the start, and each kind keeps what was chosen for it. */
export function useRulers({ store, state, metadata }: OpenDesign) {
  const { paperRulers, screenRulers } = useObservable(guidePreferences)
  const pageId = usePart(state, (now) => now.pageId)
  const width = usePart(store.pages, () => store.page(pageId)?.width ?? 0)
  const height = usePart(store.pages, () => store.page(pageId)?.height ?? 0)
  const { isPaper, pxPerInch } = pageUnits({ width, height }, useObservable(metadata))
  const rulers = isPaper ? paperRulers : screenRulers
  const set = (next: { isShown?: boolean; unit?: RulerUnit }) =>
    setGuidePreferences({ [isPaper ? 'paperRulers' : 'screenRulers']: { ...rulers, ...next } })
  // What has no edge is measured from nowhere.
  const isEndless = usePart(store.pages, () => !!store.page(pageId)?.isEndless)
  return { ...rulers, isShown: rulers.isShown && !isEndless, pxPerInch, set }
}
