/*
 * Converts the pages of a design into slides whose elements are clips.
 * createSlidesProjectFromDesign walks the pages and passes each element to toSlideElement, which
 * asks shownBy for the content and adds place, times and stacking order. An element that no clip
 * can show yields undefined at each step and is left out of the slide, so callers can tell by the
 * ids which ones still have to be drawn.
 */
import type { SlidesProject, Slide } from '~/modules/videos/model/storedSlides'
import type { VideoClip } from '~/modules/videos/model/film'
import { translations } from '~/packages/core/translations'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { isNeutralCrop } from '~/shared/drawing/elements/image/imageCrop'
import type { CanvasElement } from '~/shared/drawing/page/element'

/**
 * Slides and their clips share this length, so a clip fills its slide and three pages make a film
 * of 15000.
 */
const slideLength = 5000
type SlideElement = Slide['elements'][number]
type PageSize = { width: number; height: number }

/**
 * Plain text wins over content, even when it is empty. Runs of content are joined without a
 * separator, so "Big " and "sale" become "Big sale".
 */
function wordsOf({ text, content, textTransform }: CanvasElement): string | undefined {
  const words = text ?? (typeof content === 'string' ? content : content?.map((run) => run.text).join(''))
  return textTransform === 'uppercase' ? words?.toLocaleUpperCase() : words
}

/** What clips know nothing of. */
const looksOfPictures = [
  ...(['clipPath', 'maskShape', 'imageFilters', 'adjustments', 'imageFlipH', 'imageFlipV', 'cssFilter'] as const),
  ...(['softEdges', 'opacityMask', 'imageMaskImage', 'shadow', 'layerEffects', 'stroke', 'borderRadius'] as const),
]
/**
 * An object counts as set unless it says enabled: false, so one without that field rules a clip
 * out.
 */
const isSet = (look: unknown): boolean =>
  !!look && !(typeof look === 'object' && 'enabled' in look && look.enabled === false)

/** How a clip fits the picture of an element into its box; nothing where it would look another way there. */
function fitOfPicture(element: CanvasElement): 'cover' | 'contain' | undefined {
  // The defaults describe an untouched picture, so absent properties never rule out a clip. A
  // scale of -1 mirrors the picture and does.
  const { imageCrop, imageOpacity = 100, scaleX = 1, scaleY = 1, shadows = [], imageObjectFit, objectFit } = element
  const isPlain = isNeutralCrop(imageCrop) && imageOpacity >= 100 && scaleX > 0 && scaleY > 0 && shadows.length === 0
  if (!isPlain || looksOfPictures.some((look) => isSet(element[look]))) return undefined
  const fit = imageObjectFit ?? objectFit ?? 'cover'
  // A stretched picture matches neither cover nor contain, so it gets no clip.
  return fit === 'fill' ? undefined : fit
}

/** What a clip of a film shows of an element; nothing where no clip can. */
function shownBy(element: CanvasElement): Partial<VideoClip> | undefined {
  const { type, fill, fontFamily, fontSize, fontWeight, fontStyle, textAlign } = element
  // Members of a container get no clip of their own, as they belong to the picture of the whole
  // container.
  if (element.parentId || element.visible === false) return undefined
  const words = type === 'text' ? wordsOf(element) : undefined
  // A text element without words fits no later branch either, and ends as undefined.
  if (words) {
    // Any other alignment, such as justify or none at all, becomes left.
    const isKnown = textAlign === 'left' || textAlign === 'center' || textAlign === 'right'
    return {
      type: 'text',
      text: words,
      fontFamily,
      fontSize,
      fontWeight: String(fontWeight ?? '400'),
      fontStyle,
      color: typeof fill === 'string' ? fill : '#000000',
      textAlign: isKnown ? textAlign : 'left',
      wordWrap: true,
      backgroundColor: 'transparent',
    }
  }
  const { imageStorageKey, src, videoStorageKey, videoSrc } = element
  if ((type === 'image' || type === 'logo') && (imageStorageKey || src)) {
    const fitMode = fitOfPicture(element)
    // Without a fit the result is undefined, which leaves the picture to be drawn. A storage key
    // is preferred to an address.
    return fitMode && { type: 'image', fitMode, ...(imageStorageKey ? { storageKey: imageStorageKey } : { src }) }
  }
  if (type === 'video' && (videoStorageKey || videoSrc))
    return {
      type: 'video',
      fitMode: 'cover',
      ...(videoStorageKey ? { storageKey: videoStorageKey } : { src: videoSrc }),
    }
  // Gradients can also come as strings, so "linear-gradient(…)" is ruled out by its text.
  const isPlain = typeof fill === 'string' && !/gradient/.test(fill) && !element.stroke && !element.borderRadius
  if ((type === 'rectangle' || type === 'circle') && isPlain) return { type: 'shape', shapeType: type, color: fill }
  return undefined
}

/** One element of a page as it lies on its slide. */
export function toSlideElement(
  element: CanvasElement,
  { width, height }: PageSize,
  duration: number,
  index: number,
): SlideElement | undefined {
  const shown = shownBy(element)
  if (!shown?.type) return undefined
  const { id, x = 0, y = 0, rotation = 0, opacity = 1, name = '' } = element
  // Places are percentages of the page: on a page of 1000 by 500, an element of 100 by 50 is 10
  // wide and 10 high. Opacity goes from a fraction to a whole percentage, so 0.456 becomes 46.
  const place = {
    x: (x / width) * 100,
    y: (y / height) * 100,
    width: ((element.width ?? 0) / width) * 100,
    height: ((element.height ?? 0) / height) * 100,
    rotation,
    opacity: Math.round(opacity * 100),
  }
  const times = { startTime: 0, duration, trimStart: 0, trimEnd: 0, locked: false }
  // A text clip is named by its words, others by the element's name. The id stays that of the
  // element, which is how filmOfDesign finds out what has a clip.
  const content = { ...times, ...shown, id, trackId: '', name: shown.text ?? name, opacity: place.opacity }
  // Counting from 1 leaves 0 free for a picture of the page's background.
  return { id, type: shown.type, ...place, zIndex: index + 1, content }
}

type PagedDesign = { name?: string; pages?: (DesignPage & { thumbnail?: unknown })[] }

/** The pages of a design as slides; null where it has none. */
export function createSlidesProjectFromDesign({ name, pages = [] }: PagedDesign): SlidesProject | null {
  const [first] = pages
  if (!first) return null
  // The first page sets the resolution of the whole film. A width or height of 0 also falls back,
  // to 1920 or 1080.
  const size = { width: first.width || 1920, height: first.height || 1080 }
  const now = new Date().toISOString()
  return {
    id: crypto.randomUUID(),
    name: name || translations.t('videos:untitled', 'Untitled video'),
    projectType: 'design',
    resolution: size,
    frameRate: 30,
    duration: pages.length * slideLength,
    backgroundColor: '#000000',
    markers: [],
    audioTracks: [],
    slides: pages.map((page, index) => {
      // Each page is measured by its own size, so an element halfway across a page stays halfway
      // even if the page differs from the first.
      const own = { width: page.width || size.width, height: page.height || size.height }
      // The index is taken before elements without a clip are filtered out. The gaps keep the
      // numbers at which filmOfDesign inserts its pictures.
      const made = page.elements.map((one, place) => toSlideElement(one, own, slideLength, place))
      // A background without a type is read as a colour. Gradients and images give none, so their
      // slide is white beneath the picture drawn for them.
      const color = page.background?.type === 'color' || !page.background?.type ? page.background?.color : undefined
      return {
        id: page.id || `slide_${index + 1}`,
        name: translations.t('videos:slideNumber', 'Slide {{number}}', { number: index + 1 }),
        duration: slideLength,
        backgroundColor: color ?? '#ffffff',
        ...(typeof page.thumbnail === 'string' && { thumbnail: page.thumbnail }),
        elements: made.filter((one) => one !== undefined),
      }
    }),
    createdAt: now,
    updatedAt: now,
  }
}
