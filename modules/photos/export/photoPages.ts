import { photoOf } from '~/modules/photos/model/photoSnapshot'
import { renderPhoto } from '~/modules/photos/saving/renderPhotoThumbnail'
import { packPixels } from '~/modules/photos/pixels/pictureWork'
import { fileNameOf } from '~/shared/files/fileNameOf'
import type { MadePages } from '~/shared/nav/feature'
import type { SharedDesign } from '~/shared/sharing/openShare'
import { photoFile } from './photoFile'

/** As sharp as large displays show it. */
const longest = 3000

/** A photo as visitors see it: one page that shows it as it was stored last. */
export async function photoPages(stored: unknown, { id, name, ...design }: SharedDesign): Promise<MadePages> {
  const photo = photoOf({ ...design, content: stored })
  if (!photo) throw new Error('The project holds no photo')
  const { layers, width, height } = photo
  const drawn = await renderPhoto(layers, width, height, longest)
  const imageSrc = URL.createObjectURL(await packPixels(drawn, 'image/webp', 0.92))
  drawn.width = drawn.height = 0
  const picture = { id: `${id}-photo`, type: 'image' as const, x: 0, y: 0, width, height, imageSrc }
  return {
    pages: [{ id, name, width, height, elements: [picture] }],
    file: async () => ({ name: `${fileNameOf(name, 'photo')}.png`, file: await photoFile(photo, 'png') }),
  }
}
