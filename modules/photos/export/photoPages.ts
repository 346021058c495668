import { photoOf } from '~/modules/photos/model/photoSnapshot'
import { renderPhoto } from '~/modules/photos/saving/renderPhotoThumbnail'
import { packPixels } from '~/modules/photos/pixels/pictureWork'
import { smallWidth } from '~/modules/photos/pixels/pixelFiles'
import { setTextFiles } from '~/modules/photos/text/textFonts'
import { fileNameOf } from '~/shared/files/fileNameOf'
import type { MadePages } from '~/shared/nav/feature'
import type { SharedDesign } from '~/shared/sharing/openShare'
import { photoFile } from './photoFile'

/** As sharp as large displays show it. */
const longest = 3000

/**
 * How long the longer side is wanted on this screen, however it is held. Up to a certain size the small copies of the layers
 * serve, which are nearly as sharp there and arrive much sooner.
 */
function lengthOnScreen(width: number, height: number): number {
  const density = Math.min(window.devicePixelRatio, 2)
  const { width: across, height: down } = window.screen
  const fit = (wide: number, high: number) => Math.min(wide / width, high / height)
  const wanted = Math.max(fit(across, down), fit(down, across)) * density * Math.max(width, height)
  return wanted < smallWidth * 1.25 ? smallWidth : Math.min(wanted, longest)
}

type Shown = Pick<SharedDesign, 'id' | 'name' | 'canvas_width' | 'canvas_height'> & Partial<Pick<SharedDesign, 'fonts'>>

/** A photo as visitors see it: one page that shows it as it was stored last. */
export async function photoPages(stored: unknown, { id, name, fonts, ...design }: Shown): Promise<MadePages> {
  const photo = photoOf({ ...design, content: stored })
  if (!photo) throw new Error('The project holds no photo')
  setTextFiles(fonts ?? [])
  const { layers, width, height } = photo
  const drawn = await renderPhoto(layers, width, height, lengthOnScreen(width, height))
  const imageSrc = URL.createObjectURL(await packPixels(drawn, 'image/webp', 0.92))
  drawn.width = drawn.height = 0
  const picture = { id: `${id}-photo`, type: 'image' as const, x: 0, y: 0, width, height, imageSrc }
  return {
    pages: [{ id, name, width, height, elements: [picture] }],
    file: async () => ({ name: `${fileNameOf(name, 'photo')}.png`, file: await photoFile(photo, 'png') }),
  }
}
