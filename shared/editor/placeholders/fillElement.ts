import { parseCssColor } from '~/packages/core/brand/parseCssColor'
import { filmIdOf } from '~/shared/builder/films'
import { codeFields, longestCode } from '~/shared/drawing/elements/code/codeFields'
import { hasMarkup } from '~/shared/drawing/elements/text/textLines'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { youtubeStill } from '~/shared/drawing/panels/youtube'
import { inferTagKind, type PlaceholderKind } from '~/shared/merging/placeholderKind'
import { replacedPieces, replaceHtmlText, replaceWithin, shareWords } from './replaceHtmlText'
import { taggedFields, writtenTags } from './writtenTags'

/** Where a picture or film lies: what a table says of it, or the copy that was made of that. */
export type FilledMedia = {
  url: string
  storageKey?: string
  /** Of a film: what stands on the page until it is played, and its length in seconds. */
  still?: { url: string; storageKey: string }
  duration?: number
}

export type FillValues = {
  /** By the tag: what a place gets. One that is missing leaves it as it is. */
  values: Record<string, string | undefined>
  /** The copy of what lies at an address. */
  mediaAt?: (address: string) => FilledMedia | undefined
}

/** The kind of what an element as a whole is filled with. */
export const kindOfBinding = ({ type, mergeTag = '', mergeField }: CanvasElement): PlaceholderKind => {
  if (type === 'qrcode') return 'qr'
  if (type === 'video' || mergeField === 'videoSrc') return 'video'
  if (type === 'logo') return 'logo'
  if (type === 'image' || type === 'clip-frame') return 'image'
  return inferTagKind(mergeTag, 'mergeTag', undefined, mergeField)
}

/** Other words in all places where an element keeps them. What was bold stays bold. */
export function textFields({ richText, content }: CanvasElement, text: string): ElementPatch {
  const runs = Array.isArray(content) ? content : undefined
  const breaks = runs?.map((_, index) => runs[index - 1]?.text === '\n')
  const shared =
    runs &&
    shareWords(
      runs.map((run) => run.text),
      text,
      breaks,
    )
  return {
    text,
    richText: hasMarkup(richText) ? replaceHtmlText(richText, text) : undefined,
    content: runs?.map((run, index) => ({ ...run, text: shared?.[index] ?? '' })).filter((run) => run.text !== ''),
  }
}

type Changes = (text: string) => { start: number; end: number; by: string }[]

/** Writes into the middle of a text, in all places where its element keeps it; nothing where there is nothing to change. */
export function replaceInText(element: CanvasElement, changesIn: Changes): ElementPatch | undefined {
  const { text = '', richText, content } = element
  const runs = Array.isArray(content) ? content : undefined
  const plain = runs?.map((run) => run.text).join('') || text || (richText ?? '')
  if (changesIn(text || plain).length === 0) return undefined
  const pieces =
    runs &&
    replacedPieces(
      runs.map((run) => run.text),
      changesIn(plain),
    )
  return {
    text: replacedPieces([text], changesIn(text))[0],
    richText: hasMarkup(richText) ? replaceWithin(richText, changesIn) : undefined,
    content: runs?.map((run, index) => ({ ...run, text: pieces?.[index] ?? '' })),
  }
}

/** Only the words between braces, within a sentence that stays. */
const writtenFields = (element: CanvasElement, { values }: FillValues): ElementPatch | undefined =>
  replaceInText(element, (text) =>
    writtenTags(text).flatMap(({ tag, start, end }) => {
      const by = values[tag]
      return by === undefined ? [] : [{ start, end, by }]
    }),
  )

/** What a picture does not keep of the one before it. */
const ofFormer: ElementPatch = {
  src: undefined,
  imageCrop: undefined,
  clipPathImageOffset: undefined,
  brandAssetId: undefined,
  brandAssetClass: undefined,
  brandAssetName: undefined,
}

function pictureFields(element: CanvasElement, { url, storageKey }: FilledMedia): ElementPatch {
  const ofDrawing = element.type === 'logo' && { svgContent: undefined, svgViewBox: undefined }
  return { ...ofFormer, ...ofDrawing, imageSrc: url, imageStorageKey: storageKey }
}

function filmFields({ url, storageKey, still, duration }: FilledMedia): ElementPatch {
  const youtubeVideoId = filmIdOf(url)
  return {
    youtubeVideoId,
    videoSrc: youtubeVideoId ? undefined : url,
    videoStorageKey: storageKey,
    videoThumbnail: youtubeVideoId ? youtubeStill(youtubeVideoId) : still?.url,
    thumbnailStorageKey: still?.storageKey,
    videoDuration: duration,
  }
}

/** What an element becomes by a value of a kind. An empty one leaves an empty text, and hides what would be an empty frame. */
export function filledFields(
  element: CanvasElement,
  kind: PlaceholderKind,
  value: string,
  mediaAt: FillValues['mediaAt'] = () => undefined,
): ElementPatch {
  const said = value.trim()
  const media = () => mediaAt(said) ?? { url: said }
  switch (kind) {
    case 'image':
    case 'logo':
      return said ? pictureFields(element, media()) : { ...pictureFields(element, { url: '' }), visible: false }
    case 'video':
      return said ? filmFields(media()) : { visible: false }
    case 'qr':
      return said && said.length <= longestCode ? codeFields(said) : { visible: false }
    case 'color':
    case 'shape': {
      const fill = said && parseCssColor(said)
      return fill ? { fill } : {}
    }
    default:
      return textFields(element, value)
  }
}

/** A picture's address or a colour that is a tag. */
function taggedPatch(element: CanvasElement, { values, mediaAt }: FillValues): ElementPatch | undefined {
  const found = taggedFields(element).flatMap(({ tag, field }) => {
    const value = values[tag]
    return value === undefined ? [] : filledFields(element, inferTagKind(tag, field), value, mediaAt)
  })
  return found.length > 0 ? Object.assign({}, ...found) : undefined
}

/**
 * Puts values into an element, whatever its kind: all of it where it stands for a field, else the words that are written
 * between braces. The very same element where nothing is meant for it.
 */
export function fillElement(element: CanvasElement, filling: FillValues): CanvasElement {
  const { mergeTag, mergeExclude } = element
  if (mergeExclude) return element
  const value = mergeTag === undefined ? undefined : filling.values[mergeTag]
  const fields =
    value === undefined
      ? writtenFields(element, filling)
      : filledFields(element, kindOfBinding(element), value, filling.mediaAt)
  const tagged = taggedPatch(element, filling)
  return fields || tagged ? { ...element, ...tagged, ...fields } : element
}
