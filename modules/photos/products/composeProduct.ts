import { drawBlurred } from '~/modules/photos/compositor/filters'
import { cornersFor, firstLook } from '~/modules/photos/fitting/fittingCommands'
import { cubeFaces } from '~/modules/photos/fitting/meshes'
import { createFitter } from '~/modules/photos/fitting/openFitting'
import { roundedQuadPath } from '~/modules/photos/fitting/quads'
import type { Artwork, FittedLook } from '~/modules/photos/model/fitted'
import { canvasOf } from '~/modules/photos/results/smartRemove'
import { drawnProducts } from './drawnProducts'
import type { Product, SceneStyle } from './mockupPrompt'
import { type Framing, frameProductImage, paintSceneBackground } from './scenes'

const side = 1000
const sceneSide = 1600
const sides = {
  front: '#d8b88f',
  right: '#b8946a',
  top: '#e8cda8',
  left: '#b8946a',
  bottom: '#a07e57',
  back: '#d8b88f',
}

function drawProduct(product: Product): HTMLCanvasElement {
  const canvas = canvasOf(side, side)
  const context = canvas.getContext('2d')
  if (!context) return canvas
  const { parts, print, look } = drawnProducts[product.id]
  const shade = context.createLinearGradient(200, 0, 800, 0)
  shade.addColorStop(0, 'rgba(0, 0, 0, 0.06)')
  shade.addColorStop(0.35, 'rgba(255, 255, 255, 0.12)')
  shade.addColorStop(1, 'rgba(0, 0, 0, 0.16)')
  for (const { path, fill, line, width = 1, isShaded } of parts) {
    const outline = new Path2D(path)
    if (fill) {
      context.fillStyle = fill
      context.fill(outline)
    }
    if (line) {
      context.strokeStyle = line
      context.lineWidth = width
      context.stroke(outline)
    }
    if (!isShaded) continue
    context.fillStyle = shade
    context.fill(outline)
  }
  if (look?.projection === 'cube')
    for (const { name, corners } of cubeFaces(print, firstLook.box).filter(({ visible }) => visible)) {
      context.fillStyle = sides[name]
      context.fill(new Path2D(roundedQuadPath(corners, 0)))
    }
  return canvas
}

/** Lays the design on the drawn product, as on one in a photo. */
async function printOn(product: HTMLCanvasElement, id: Product['id'], artwork: Artwork): Promise<void> {
  const { print, look: own } = drawnProducts[id]
  const faces = own?.projection === 'cube' ? { front: artwork } : {}
  const look: FittedLook = { ...firstLook, ...own, faces, artwork }
  const fitter = createFitter()
  try {
    await fitter.read(look)
    await fitter.ask({ kind: 'ground', width: side, base: await createImageBitmap(product) })
    const order = {
      kind: 'render',
      look,
      corners: cornersFor({ ...look, surface: print }, artwork),
      size: { width: side, height: side },
    } as const
    const { rendered } = await fitter.ask(order)
    if (!rendered) return
    const { x, y, width, height } = rendered.box
    product.getContext('2d')?.drawImage(await createImageBitmap(rendered.packed), x, y, width, height)
  } finally {
    fitter.close()
  }
}

function drawShadow(foot: number): HTMLCanvasElement {
  const canvas = canvasOf(sceneSide, sceneSide)
  const context = canvas.getContext('2d')
  if (!context) return canvas
  context.fillStyle = 'rgba(0, 0, 0, 0.35)'
  context.beginPath()
  context.ellipse(sceneSide / 2, foot, sceneSide * 0.3, sceneSide * 0.025, 0, 0, 2 * Math.PI)
  context.fill()
  return canvas
}

type Wish = { product: Product; style: SceneStyle; framing: Framing; artwork?: Artwork; seed: number }

/** A picture of a product from the built-in scenes, for whoever has no AI at hand. */
export async function composeProduct({ product, style, framing, artwork, seed }: Wish): Promise<HTMLCanvasElement> {
  const drawn = drawProduct(product)
  if (artwork) await printOn(drawn, product.id, artwork)
  const scene = canvasOf(sceneSide, sceneSide)
  const context = scene.getContext('2d')
  if (!context) return scene
  paintSceneBackground(context, sceneSide, sceneSide, style, seed)
  const framed = frameProductImage(drawn, sceneSide, sceneSide, framing)
  const scale = sceneSide / side
  const foot = (drawnProducts[product.id].foot - side / 2) * (framing === 'close-up' ? 1.18 : 0.94) + side / 2
  drawBlurred(context, drawShadow(foot * scale), 24)
  context.drawImage(framed, 0, 0)
  return scene
}
