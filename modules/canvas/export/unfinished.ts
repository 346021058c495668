import { defaultLooksLikePlaceholder } from '~/modules/brand/services/templateFields/listingValues'
import { writtenTags } from '~/shared/editor/placeholders/writtenTags'
import { leadsNowhere } from '~/shared/drawing/elements/code/codeFields'
import { isLabelled } from '~/shared/drawing/elements/text/isLabelled'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { pageBox } from '~/shared/drawing/page/elementGeometry'
import { isEmptyPlace } from '~/shared/drawing/page/emptyPlaces'
import { loadPageFonts } from '~/shared/drawing/page/loadPageFonts'
import { hasRoom } from '~/shared/drawing/settling/fitChangedTexts'
import { createBreather } from '~/shared/drawing/svg/inSlices'

/** What somebody may have forgotten: a picture, words of their own, or that a text finds no room. */
export type Unfinished = { kind: 'picture' | 'words' | 'room'; pageId: string; element: CanvasElement }

/** Whether a text still only says what belongs in its place, or a code leads nowhere yet. */
function isSample({ id, type, text = '', mergeTag, mergeExclude }: CanvasElement): boolean {
  if (type === 'qrcode') return !mergeTag && leadsNowhere(text)
  if (type !== 'text' || mergeExclude) return false
  if (writtenTags(text).length > 0) return true
  return (
    !!mergeTag &&
    !!text.trim() &&
    defaultLooksLikePlaceholder({ defaultValue: text, label: '', _serverTag: mergeTag, key: id })
  )
}

/** What a company says of itself, by the field. */
type CompanyFacts = ReadonlyMap<string, string>

/** Whether a text follows the company in something that it says nothing about, and still has the words of its template. */
const isUnsaid = (
  { companyField, companyEntityId: id, text, brandAssetSnapshot }: CanvasElement,
  company: CompanyFacts,
) => !!companyField && text === brandAssetSnapshot && company.get(id ? `${id}:${companyField}` : companyField) === ''

/** Looks a design over before it leaves. The page goes on answering meanwhile. */
export async function unfinishedOf(
  pages: DesignPage[],
  signal?: AbortSignal,
  company: CompanyFacts = new Map(),
): Promise<Unfinished[]> {
  const breathe = createBreather(signal)
  await loadPageFonts(pages)
  const found: Unfinished[] = []
  for (const { id: pageId, elements, width, height, isEndless } of pages) {
    const byId = new Map(elements.map((element) => [element.id, element]))
    const find = (id: string) => byId.get(id)
    const isShown = ({ visible, parentId = '' }: CanvasElement): boolean => {
      const container = find(parentId)
      return visible !== false && (!container || isShown(container))
    }
    const paper = isEndless ? undefined : { x: 0, y: 0, width, height }
    for (const element of elements) {
      if (!isShown(element)) continue
      if (isEmptyPlace(element)) found.push({ kind: 'picture', pageId, element })
      else if (isSample(element) || isUnsaid(element, company)) found.push({ kind: 'words', pageId, element })
      else if ((element.type === 'text' || isLabelled(element)) && element.text?.trim() && !element.textThreadId) {
        // oxlint-disable-next-line no-await-in-loop -- texts are laid out one after the other
        await breathe()
        if (!hasRoom(element, pageBox(element, find), paper)) found.push({ kind: 'room', pageId, element })
      }
    }
  }
  return found
}
