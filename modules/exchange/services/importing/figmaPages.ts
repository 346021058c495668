/*
 * Turns fetched frames, which arrive as JSON, into design pages, one after the other and in their
 * order. Each drawing is converted to elements, its pictures are stored, and the result is laid on
 * a blank page of the frame's size. The pages are returned only when all frames have succeeded: a
 * single failure gives a reason instead.
 */
import type { UploadedMedia } from '~/shared/drawing/media/uploadMedia'
import { blankPage } from '~/shared/drawing/page/blankPage'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { parseSVGToWYSIWYG } from '~/shared/drawing/svg/convertSvg'
import { storePictures } from '~/shared/drawing/svg/storePictures'
import type { Box } from '~/shared/drawing/vectors/geometry'
import { readJson } from '~/packages/db/textStore'
import { placeFrames } from './placeFrames'

/** A frame as it was fetched: its drawing, whose texts are texts. */
export type FetchedFrame = Box & { nodeId: string; name: string; page: { id: string; name: string }; svg: string }

type Surroundings = {
  store: (picture: File) => Promise<UploadedMedia | null>
  onPage?: (number: number, count: number) => void
}

/** A page for each frame. */
export async function figmaPages(
  data: ArrayBuffer,
  { store, onPage }: Surroundings,
): Promise<DesignPage[] | 'broken' | 'not stored'> {
  const frames = readJson<FetchedFrame[]>(new TextDecoder().decode(data))
  if (!Array.isArray(frames) || !frames.length) return 'broken'
  // Shared by all frames, since it is handed to storePictures on each round.
  const known = new Map<string, UploadedMedia>()
  const pages: DesignPage[] = []
  // Placed together before the loop and then read by index, so the places must keep the order and
  // number of the frames.
  const places = placeFrames(frames)
  try {
    for (const [index, { name, page, svg, ...size }] of frames.entries()) {
      // Counts from 1 and is told before the work on that frame begins.
      onPage?.(index + 1, frames.length)
      const drawn = await parseSVGToWYSIWYG(svg)
      const { elements } = await storePictures(drawn.elements, store, known)
      const blank = blankPage({ width: Math.round(size.width), height: Math.round(size.height) }, name)
      const { x: originalX, y: originalY } = places[index]!
      const figmaSourceInfo = { figmaPageId: page.id, figmaPageName: page.name, originalX, originalY }
      // The drawing's own background wins over that of the blank page.
      pages.push({ ...blank, background: drawn.background ?? blank.background, elements, figmaSourceInfo })
    }
    return pages
  } catch (error) {
    console.warn('The frames could not be read:', error)
    return error instanceof Error && error.name === 'PictureNotStored' ? 'not stored' : 'broken'
  }
}
