import { translations } from '~/packages/core/translations'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { inferTagKind, type PlaceholderKind } from '~/shared/merging/placeholderKind'
import { kindOfBinding } from '~/shared/editor/placeholders/fillElement'
import { taggedFields, writtenTags } from '~/shared/editor/placeholders/writtenTags'

/** A place that is filled later: an element as a whole, or a tag that is written in its text. */
export type PlaceholderBinding = {
  elementId: string
  elementName: string
  contentPreview: string
  type: PlaceholderKind
  canvasType: CanvasElement['type']
  pageIndex: number
  pageName: string
  /** The template keeps it as it is. */
  restricted: boolean
  restrictionReason?: string
  tag: string
  isImplicit: boolean
  isPartial: boolean
  isSubstringPartial?: boolean
  partialSubstring?: string
  mergeExclude?: boolean
  mergeField?: string
  colorOnly?: boolean
}

type ExplicitTag = { tag: string; type: PlaceholderKind; substring?: string }

/** An element of the list, with all that is filled in it. */
export type PlaceholderElementEntry = Pick<
  PlaceholderBinding,
  | 'elementId'
  | 'elementName'
  | 'contentPreview'
  | 'pageIndex'
  | 'pageName'
  | 'restricted'
  | 'restrictionReason'
  | 'mergeField'
  | 'canvasType'
  | 'colorOnly'
> & {
  elementType: PlaceholderKind
  /** What fills the element as a whole. */
  wholeTag?: string
  /** Those that are written in it. */
  explicitTags: ExplicitTag[]
  isImplicit: boolean
  isPartial: boolean
  isSubstringPartial: boolean
  mergeExclude: boolean
}

const typeOf = ({ canvasType, type }: PlaceholderBinding): PlaceholderKind => (canvasType === 'text' ? 'text' : type)

export function groupPlaceholderBindings(bindings: PlaceholderBinding[]): PlaceholderElementEntry[] {
  const entries = new Map<string, PlaceholderElementEntry>()
  for (const binding of bindings) {
    const { elementId, elementName, contentPreview, pageIndex, pageName, restricted, restrictionReason } = binding
    const { mergeField, canvasType, colorOnly, tag, type, partialSubstring } = binding
    let entry = entries.get(elementId)
    if (!entry) {
      const shown = { elementId, elementName, contentPreview, pageIndex, pageName, restricted, restrictionReason }
      const none = { isImplicit: false, isPartial: false, isSubstringPartial: false, mergeExclude: false }
      const elementType = typeOf(binding)
      entry = { ...shown, mergeField, canvasType, colorOnly, elementType, explicitTags: [], ...none }
      entries.set(elementId, entry)
    }
    if (binding.isImplicit) {
      entry.isImplicit = true
      entry.isPartial = binding.isPartial
      entry.wholeTag = tag
      entry.elementType = typeOf(binding)
    } else entry.explicitTags.push({ tag, type, substring: partialSubstring })
    entry.isSubstringPartial ||= binding.isSubstringPartial === true
    entry.mergeExclude ||= binding.mergeExclude === true
  }
  return [...entries.values()]
}

function fileNameIn(address: string): string | undefined {
  const url = URL.parse(address)
  const name = url?.protocol === 'data:' ? '' : (url?.pathname.split('/').at(-1) ?? '')
  return name.length > 1 ? name : undefined
}

/** What is in an element at present, in a few words. */
export function describeElementContent(element: CanvasElement, maxLength = 60): string {
  const { t } = translations
  const { type, text = '', imageSrc, youtubeVideoId, videoSrc } = element
  if (type === 'text') {
    const words = text.trim()
    if (!words) return t('editor:placeholdersPanel.emptyText', 'Empty text')
    return words.length > maxLength ? `${words.slice(0, maxLength)}...` : words
  }
  if (type === 'image' || type === 'logo') {
    if (!imageSrc) return type === 'image' ? t('editor:placeholdersPanel.emptyImage', 'Empty image') : ''
    return fileNameIn(imageSrc) ?? t('editor:placeholdersPanel.hasImage', 'Has image')
  }
  if (type === 'video') {
    if (youtubeVideoId) return t('editor:placeholdersPanel.youtube', 'YouTube video')
    return videoSrc || imageSrc
      ? t('editor:placeholdersPanel.hasVideo', 'Has video')
      : t('editor:placeholdersPanel.emptyVideo', 'Empty video')
  }
  return ''
}

/** Why the content of an element may not be changed; nothing where it may. */
export type RefusalOf = (element: CanvasElement, page: DesignPage) => string | undefined

type Place = Pick<PlaceholderBinding, 'tag' | 'type' | 'isImplicit' | 'isPartial'> & Partial<PlaceholderBinding>

/** Where something is filled in an element: all of it, and the tags that are written in its fields. */
function placesIn(element: CanvasElement): Place[] {
  const { mergeTag, text } = element
  const places = taggedFields(element).map(({ tag, field }): Place => ({
    tag,
    type: inferTagKind(tag, field),
    isImplicit: false,
    isPartial: false,
  }))
  if (mergeTag !== undefined) {
    const type = kindOfBinding(element)
    places.push({ tag: mergeTag, type, isImplicit: true, isPartial: false, colorOnly: type === 'color' })
  }
  for (const { tag, substring } of writtenTags(text)) {
    const isPartial = substring !== text?.trim()
    const part = { isPartial, isSubstringPartial: isPartial, partialSubstring: substring }
    places.push({ tag, type: inferTagKind(tag, 'text'), isImplicit: false, ...part })
  }
  return places
}

/** All places of a design that are filled later, page by page. */
export function placeholderBindings(pages: DesignPage[], refusalOf: RefusalOf = () => undefined): PlaceholderBinding[] {
  return pages.flatMap((page, pageIndex) =>
    page.elements.flatMap((element): PlaceholderBinding[] => {
      const places = placesIn(element)
      if (places.length === 0) return []
      const { id: elementId, type: canvasType, name, mergeField, mergeExclude } = element
      const restrictionReason = refusalOf(element, page)
      const common = {
        elementId,
        elementName: name || canvasType,
        contentPreview: describeElementContent(element),
        canvasType,
        pageIndex,
        pageName: page.name,
        restricted: restrictionReason !== undefined,
        restrictionReason,
        mergeExclude,
        mergeField,
      }
      return places.map((place) => ({ ...common, ...place }))
    }),
  )
}
