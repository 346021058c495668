import { drawPage } from '~/shared/drawing/page/drawPagePicture'
import type { Block } from './normalizeElementGroupOrigin'

/** Rows hold the picture themselves: it stays small. */
const widest = 480

/** A block on a transparent ground as a PNG data URL. It is saved without one where it cannot be drawn. */
export async function blockThumbnail({ elements, width, height }: Block): Promise<string | undefined> {
  try {
    const background = { color: 'transparent' }
    const page = { id: '', name: '', width, height, background, elements }
    return (await drawPage(page, Math.min(width, widest))).toDataURL('image/png')
  } catch (error) {
    console.warn('Failed to generate banner thumbnail:', error)
    return undefined
  }
}
