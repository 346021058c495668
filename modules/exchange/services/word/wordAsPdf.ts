import { documentAsPdf } from '~/modules/documents/services/documentAsPdf'
import { normalizePageSettings } from '~/modules/documents/services/pageSettings'
import { cleanHtml } from '~/shared/markup/cleanMarkup'
import type { WordText } from './readWord'

/** What was read of a Word file, on its pages. With `most` it ends after so many blocks: enough for a look at the first page. */
export async function wordAsPdf({ html, pictures, settings }: WordText, name: string, most?: number): Promise<Blob> {
  const { body } = new DOMParser().parseFromString(cleanHtml(html), 'text/html')
  const addresses: string[] = []
  for (const image of body.querySelectorAll<HTMLImageElement>('img[src^="/word-picture-"]')) {
    const picture = pictures.get(image.getAttribute('src') ?? '')
    if (!picture) continue
    image.src = URL.createObjectURL(picture)
    addresses.push(image.src)
  }
  if (most !== undefined) {
    const blocks = body.querySelectorAll(':scope > section > *')
    for (const block of Array.from(blocks).slice(most)) block.remove()
    for (const section of body.querySelectorAll('section:empty')) section.remove()
  }
  try {
    return (await documentAsPdf(name, body.innerHTML, normalizePageSettings(settings))).file
  } finally {
    for (const address of addresses) URL.revokeObjectURL(address)
  }
}
