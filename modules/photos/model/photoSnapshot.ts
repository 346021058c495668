/*
 * Turns stored project data into a photo and back, and lists the files that a photo needs. Reading
 * goes in two steps: first a tagged page is searched for in whatever form it was stored, then gaps
 * in its measures are filled from the project or from fixed values.
 */
import { isObject } from '~/packages/db/isObject'
import type { Design } from '~/shared/drawing/stored/design'
import { artworksOf } from './fitted'
import { flattenLayers } from './layerTree'
import type { PhotoContent, PhotoLayer } from './photoLayer'

/** A photo as it is stored: one page of its project. */
export type PhotoSnapshot = PhotoContent & { _type: 'photo-editor-v1' }

export type StoredPhoto = { pages: PhotoSnapshot[] }

/**
 * Only the tag and the presence of a list of layers are checked. The measures may be missing,
 * hence `Partial`, and the layers themselves are taken as they are.
 */
const isSnapshot = (page: unknown): page is Partial<PhotoSnapshot> & { layers: PhotoLayer[] } =>
  isObject(page) && page._type === 'photo-editor-v1' && Array.isArray(page.layers)

/** The first photo among stored pages, which older rows keep as text. */
export function parsePhotoSnapshot(stored: unknown) {
  let pages = stored
  if (typeof stored === 'string') {
    try {
      pages = JSON.parse(stored)
    } catch {
      // Unreadable text counts as no photo, which lets the caller go on to the next place.
      return undefined
    }
  }
  // Takes an object with `pages`, a bare list or a single page: wrapping and flattening by one
  // level makes a list of each.
  if (isObject(pages) && 'pages' in pages) pages = pages.pages
  return [pages].flat().find(isSnapshot)
}

/** The photo of a project; undefined where it holds none. */
export function photoOf(
  project: Pick<Design, 'canvas_width' | 'canvas_height'> & { content?: unknown; pages_json?: unknown },
): PhotoContent | undefined {
  // `content` wins; `pages_json` is read only if no photo is found there.
  const found = parsePhotoSnapshot(project.content) ?? parsePhotoSnapshot(project.pages_json)
  if (!found) return undefined
  // `||` lets a stored 0 fall through as well: a width of 0 with a canvas of 800 gives 800, and
  // without a canvas 1920.
  return {
    layers: found.layers,
    width: found.width || project.canvas_width || 1920,
    height: found.height || project.canvas_height || 1080,
    dpi: found.dpi || 72,
    ...(found.grids && { grids: found.grids }),
    ...(found.snapMode && { snapMode: found.snapMode }),
  }
}

export const snapshotOf = (content: PhotoContent): PhotoSnapshot => ({ _type: 'photo-editor-v1', ...content })

/** Where all pixels of a photo lie. */
export const sourcesOf = (layers: PhotoLayer[]): string[] =>
  [
    ...new Set(
      flattenLayers(layers).flatMap(({ src, psdMaskSrc, psdLayerMask, painted, effects, fitted }) =>
        [
          src,
          psdMaskSrc,
          psdLayerMask?.src,
          ...Object.values(painted?.tiles ?? {}),
          ...(effects?.effectsBrush?.stack ?? []).map(({ maskDataUrl }) => maskDataUrl),
          ...(fitted ? artworksOf(fitted) : []).map((artwork) => artwork.src),
        ].filter((one) => one !== undefined && one !== ''),
      ),
    ),
  ] as string[]
