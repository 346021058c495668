import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'

/** An element with the fields of the kinds that hold sound or a still picture beside their film. */
export type MediaElement = CanvasElement & {
  audioSrc?: string
  audioStorageKey?: string
  thumbnailStorageKey?: string
}

export type MediaKind = 'image' | 'video' | 'audio' | 'thumbnail'

/** Where the file of an element is stored, or else its plain address. */
export function elementMedia(element: MediaElement, kind: MediaKind): { storageKey?: string; address?: string } {
  switch (kind) {
    case 'image':
      return { storageKey: element.imageStorageKey, address: element.imageSrc }
    case 'video':
      return { storageKey: element.videoStorageKey, address: element.videoSrc }
    case 'audio':
      return { storageKey: element.audioStorageKey, address: element.audioSrc }
    case 'thumbnail':
      return { storageKey: element.thumbnailStorageKey, address: element.videoThumbnail }
  }
}

const kinds: MediaKind[] = ['image', 'video', 'audio', 'thumbnail']

function keysOf(element: MediaElement): (string | undefined)[] {
  const cells = element.type === 'table' ? (element.tableConfig?.cells.flat() ?? []) : []
  return [
    ...kinds.map((kind) => elementMedia(element, kind).storageKey),
    element.cutOutOf?.imageStorageKey,
    ...cells.map((cell) => cell.imageStorageKey),
  ]
}

const distinct = (keys: (string | undefined)[]) => [...new Set(keys.flatMap((key) => key || []))]

/** The stored files of some elements, each once. */
export const collectElementStorageKeys = (elements: MediaElement[]): string[] => distinct(elements.flatMap(keysOf))

/** The same for whole pages, with the pictures behind them and their own typefaces. */
export const collectPageStorageKeys = (pages: Pick<DesignPage, 'elements' | 'background' | 'fonts'>[]): string[] =>
  distinct(
    pages.flatMap(({ background, fonts = [], elements }) => [
      background?.imageStorageKey,
      ...fonts.map(({ storageKey }) => storageKey),
      ...collectElementStorageKeys(elements),
    ]),
  )
