import { strFromU8 } from 'fflate'
import { unpack } from '~/packages/core/files/unpack'
import { paragraphsOf } from '~/shared/reading/paragraphsOf'
import { drawText } from './textCards'
import { newCanvas } from './pictures'

const mostBytes = 60 * 1024 * 1024

/** Only what a preview needs: the parts of the text, and small pictures. */
const isWanted = (name: string) => /thumbnail\.|slides\/slide1\.xml$|media\/image1\.(jpe?g|png)$/.test(name)

async function drawEmbedded(bytes: Uint8Array, name: string, width: number): Promise<HTMLCanvasElement | null> {
  const type = name.endsWith('png') ? 'image/png' : 'image/jpeg'
  const picture = await createImageBitmap(new Blob([bytes.slice()], { type })).catch(() => null)
  if (!picture) return null
  const { canvas, context } = newCanvas(width, (width * picture.height) / picture.width, '#f1f5f9')
  context.drawImage(picture, 0, 0, canvas.width, canvas.height)
  return canvas
}

/** The first slide: the picture that the program left in the file, else its words. */
export async function drawSlides(file: Blob): Promise<HTMLCanvasElement | null> {
  const entries = await unpack(file, { isWanted, most: mostBytes })
  const [width, height] = [1600, 900]
  const thumbnail = Object.keys(entries).find((name) => /thumbnail\.(jpe?g|png)$/i.test(name))
  const embedded = thumbnail && (await drawEmbedded(entries[thumbnail]!, thumbnail, width))
  if (embedded) return embedded
  const words = entries['ppt/slides/slide1.xml']
  const lines = words ? paragraphsOf(strFromU8(words), 20) : []
  if (lines.length > 0) return drawText(lines, width, height)
  const picture = ['jpeg', 'jpg', 'png'].map((ending) => `ppt/media/image1.${ending}`).find((name) => entries[name])
  return picture ? drawEmbedded(entries[picture]!, picture, width) : null
}
