/*
 * Moves the pictures that elements hold or point to into storage. storePictures takes the elements
 * one by one: drawings marked as rasterized are painted to a PNG first, held pictures are
 * uploaded, and those of other sites go through fetchOutside. The map of known pictures links all
 * of this, as it is asked before any upload and filled after each success.
 */
import { uploadExternalAsset } from '~/shared/drawing/media/uploadExternalAsset'
import type { UploadedMedia } from '~/shared/drawing/media/uploadMedia'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { isHeld, isStillDrawn } from './ownPictures'
import { resolveStorageKeys } from '~/packages/core/files/signedUrls'
import { getOmnarSession } from '~/packages/db/sessionStore'

type Store = (picture: File) => Promise<UploadedMedia | null>

const sharpness = 2
const longestSide = 4096

/** What is no vector any more, as a picture that is sharp at twice its size; nothing where the browser cannot draw it. */
export async function rasterizeSvgElement(element: CanvasElement, scale = sharpness): Promise<Blob | null> {
  const { drawPage } = await import('~/shared/drawing/page/drawPagePicture')
  const { width = 1, height = 1, name = '' } = element
  // Place, turn and opacity stay on the finished element, so they are neutral here; otherwise they
  // would count twice.
  const alone = { ...element, x: 0, y: 0, parentId: undefined, opacity: 1, rotation: 0 }
  // The last limit keeps the height within bounds too: 1000 by 3000 at scale 2 would be 2000 wide,
  // but 4096 * 1000 / 3000 allows only about 1365.
  const wide = Math.min(width * scale, longestSide, (longestSide * width) / height)
  try {
    const canvas = await drawPage(
      { id: element.id, name, width, height, background: { type: 'color', color: 'transparent' }, elements: [alone] },
      Math.max(1, Math.round(wide)),
    )
    return await new Promise((resolve) => canvas.toBlob(resolve, 'image/png'))
  } catch (error) {
    console.warn('Failed to render element:', error)
    return null
  }
}

/** A picture of another site is fetched by the server, never by the browser of whoever looks at the design. */
async function fetchOutside(address: string): Promise<UploadedMedia | null> {
  const userId = getOmnarSession()?.user_id
  // Takes the last part of the path without query or hash; a path that ends in a slash leaves it
  // empty, hence the fallback by || and not ??.
  const name = address.split(/[?#]/)[0]?.split('/').at(-1) || 'picture'
  // The base lends its scheme to addresses that begin with two slashes. Without a signed-in user
  // nothing is uploaded, and the picture counts as left out.
  const stored = userId && (await uploadExternalAsset(new URL(address, 'https://x').href, userId, name))
  if (!stored) return null
  const urls = await resolveStorageKeys([stored.storageKey], 'assets')
  return { ...stored, url: urls[stored.storageKey] ?? '' }
}

type Picture = { imageSrc?: string; imageStorageKey?: string }

const isOutside = ({ imageSrc = '', imageStorageKey }: Picture) => !imageStorageKey && /^(https?:)?\/\//i.test(imageSrc)

export class PictureNotStored extends Error {
  override name = 'PictureNotStored'
}

/**
 * Stores the pictures that a drawing brought along, so that its elements name them instead of holding them. Pictures of
 * other sites that cannot be had are left out, and counted. Whoever asks again gives what is stored already.
 */
export async function storePictures(
  elements: CanvasElement[],
  store: Store,
  known = new Map<string, UploadedMedia>(),
): Promise<{ elements: CanvasElement[]; leftOut: number }> {
  let leftOut = 0

  // A failure throws and ends the whole run, but what was stored before remains in the caller's
  // map, so a second run with the same map doesn't upload it again.
  async function storeOnce(key: string, name: string, read: () => Promise<Blob>): Promise<UploadedMedia> {
    const before = known.get(key)
    if (before) return before
    const content = await read()
    // "image/svg+xml" gives "svg"; an empty type gives "png".
    const ending = content.type.split(/[/+]/)[1] ?? 'png'
    const stored = await store(new File([content], `${name}.${ending}`, { type: content.type }))
    if (!stored) throw new PictureNotStored('The picture could not be stored')
    known.set(key, stored)
    return stored
  }

  // Answers undefined only for an outside picture that could not be had; the caller decides what
  // becomes of its element or cell.
  async function withStored<Part extends Picture>(part: Part, name: string): Promise<Part | undefined> {
    const source = part.imageSrc ?? ''
    if (isHeld(part)) {
      const { url, storageKey } = await storeOnce(source, name, async () => (await fetch(source)).blob())
      return { ...part, imageSrc: url, imageStorageKey: storageKey }
    }
    if (!isOutside(part)) return part
    const stored = known.get(source) ?? (await fetchOutside(source))
    if (stored) known.set(source, stored)
    else leftOut += 1
    return stored ? { ...part, imageSrc: stored.url, imageStorageKey: stored.storageKey } : undefined
  }

  const finished: CanvasElement[] = []
  for (const element of elements) {
    const {
      svgContent = '',
      svgViewBox: _,
      editabilityLevel: __,
      tableConfig: table,
      name = 'Picture',
      ...others
    } = element
    // Painted ahead of storeOnce because the result picks the branch: if painting fails and
    // nothing is known, the element goes on like any other and isn't lost.
    const picture = isStillDrawn(element) && !known.has(svgContent) ? await rasterizeSvgElement(element) : null
    if (isStillDrawn(element) && (picture || known.has(svgContent))) {
      // The empty Blob is never stored: without a picture the key is already known, and storeOnce
      // returns before it reads.
      const { url, storageKey } = await storeOnce(svgContent, name, async () => picture ?? new Blob())
      const source = { imageSrc: url, imageStorageKey: storageKey, imageObjectFit: 'fill' as const }
      finished.push({ ...others, ...source, name, type: 'image', editabilityLevel: 'rasterized' })
    } else if (table) {
      // A cell whose picture is missing stays without it, since dropping the cell would shift its
      // row.
      const cells = await Promise.all(
        table.cells.map((row) =>
          Promise.all(
            row.map(
              async (cell) => (await withStored(cell, name)) ?? { ...cell, imageSrc: undefined, imageWidth: undefined },
            ),
          ),
        ),
      )
      finished.push({ ...element, tableConfig: { ...table, cells } })
    } else {
      const stored = await withStored(element, name)
      if (stored) finished.push(stored)
    }
  }
  return { elements: finished, leftOut }
}
