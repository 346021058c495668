import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { colorOfGround, groundFinder } from '~/modules/canvas/text/groundOfText'
import { newPicture } from '~/modules/canvas/tools/newElements'
import { parseCssColor } from '~/packages/core/brand/parseCssColor'
import { loadImagePixels } from '~/shared/brand/readLogo'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { naturalSize } from '~/shared/drawing/panels/pictureFile'
import { type BrandLogo, pickLogoForBackground } from '~/shared/brand/brandLogos'

/** Of a drawing that has no size of its own, which would arrive invisible. */
const usualSize = { width: 200, height: 80 }
const widest = 0.25

/** What a picture comes to as a whole; nothing where this page may not read it. */
async function averageColor(address: string | undefined): Promise<string | undefined> {
  const pixels = address ? await loadImagePixels(resolveMediaSrc(address), 24) : null
  if (!pixels) return undefined
  const { data } = pixels
  const parts = [0, 1, 2].map((part) => {
    const sum = data.reduce((all, value, at) => (at % 4 === part ? all + value : all), 0)
    return Math.round(sum / (data.length / 4))
  })
  return parseCssColor(`rgb(${parts.join(', ')})`)
}

/** Puts the logo onto the page that can be seen there, in its own proportions. */
export async function insertBrandLogo(editor: CanvasEditor, logos: BrandLogo[]): Promise<void> {
  const { store } = editor.design
  const place = editor.placeNow()
  const page = store.page(place.pageId)
  if (!page) return
  const at = { id: '', type: 'logo' as const, x: place.middle.x, y: place.middle.y, width: 0, height: 0 }
  const ground = groundFinder({ ...page, elements: [...page.elements, at] }, store.find)(at)
  const picture = ground ? ground.imageSrc : page.background?.imageSrc
  const logo = pickLogoForBackground(logos, colorOfGround(ground, page) ?? (await averageColor(picture)))
  if (!logo) return
  const { width = usualSize.width, height = usualSize.height } = await naturalSize(logo.url)
  const scale = Math.min(1, (page.width * widest) / width)
  const size = { width: width * scale, height: height * scale }
  const file = { imageSrc: logo.url, imageStorageKey: logo.storageKey, name: logo.name }
  const { type: _type, ...fields } = newPicture({ x: 0, y: 0, ...page }, size, file)
  const ofBrand = { brandAssetId: logo.id, brandAssetClass: 'logo', imageObjectFit: 'contain' as const }
  editor.guardedAddElement('logo', { ...fields, ...ofBrand }, place)
}
