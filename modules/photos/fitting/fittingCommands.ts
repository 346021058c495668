import { fitQuadToAspect } from '~/modules/photos/compositor/drawImageOnQuad'
import { type Corner, perspectiveOf } from '~/modules/photos/compositor/perspective'
import { croppedAs, uncropped } from '~/modules/photos/crop/cropCommands'
import { addLayers, changeChosen } from '~/modules/photos/document/layerCommands'
import {
  type Artwork,
  artworksOf,
  type FaceName,
  type Fitted,
  type Projection,
  type Quad,
} from '~/modules/photos/model/fitted'
import { findLayer } from '~/modules/photos/model/layerTree'
import { newLayer, type PhotoLayer } from '~/modules/photos/model/photoLayer'
import { turnedCorners } from '~/modules/photos/model/turned'
import { preparePixels } from '~/modules/photos/pixels/pictureWork'
import { keepPixels } from '~/modules/photos/pixels/pixelFiles'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import { text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import type { Point } from '~/shared/drawing/vectors/geometry'
import { openPanel } from '~/shared/editor/frame/editorPanel'
import { showToast } from '~/shared/ui/showToast'
import { boxOfQuad, quadOfBox } from './quads'
import { createFitter, type OpenFitting } from './openFitting'

export const firstLook = {
  projection: 'plane',
  bulge: 0,
  rounding: 0,
  light: 42,
  box: { turn: 35, tilt: 20, depth: 100 },
  faces: {},
} as const

const quadOf = (corners: Corner[]): Quad | undefined => {
  const [a, b, c, d] = corners.map(([x, y]) => ({ x, y }))
  return a && b && c && d && [a, b, c, d]
}
const cornersOf = (quad: Quad) => quad.map(({ x, y }): Corner => [x, y])

/** A flat design keeps its proportions; others are wrapped around their surface by themselves. */
export const cornersFor = (
  { projection, surface }: Pick<OpenFitting, 'projection' | 'surface'>,
  artwork: Artwork | undefined,
): Quad => {
  if (projection === 'cube' || projection === 'sphere') return quadOfBox(boxOfQuad(surface))
  if (projection === 'tube' || !artwork) return surface
  return quadOf(fitQuadToAspect(cornersOf(surface), artwork.width, artwork.height)) ?? surface
}

export function changeFitting({ fitting, tool }: PhotoEditor, next: Partial<OpenFitting>): void {
  const now = fitting.get()
  if (!now) return
  fitting.set({ ...now, ...next })
  // Whoever has left it for another tool sees it again.
  tool.set('mockup')
}

/** Moves single corners, or all of them. What is fitted next lies there, too. */
export function moveCorners(editor: PhotoEditor, from: OpenFitting, by: Point, corner?: number): void {
  const moved = from.corners.map((one, at) =>
    corner === undefined || corner === at ? { x: one.x + by.x, y: one.y + by.y } : one,
  )
  const [a, b, c, d] = moved
  if (!a || !b || !c || !d) return
  const corners: Quad = [a, b, c, d]
  changeFitting(editor, { corners, surface: corners })
}

export function chooseProjection(editor: PhotoEditor, projection: Projection): void {
  const now = editor.fitting.get()
  if (!now || now.projection === projection) return
  const bulge = { plane: 0, tube: 15, sphere: 100, cube: 0 }[projection]
  const { artwork, faces } = now
  const next = {
    ...now,
    projection,
    bulge,
    faces: projection === 'cube' && artwork ? { front: artwork, ...faces } : faces,
  }
  changeFitting(editor, { ...next, artwork: artwork ?? faces.front, corners: cornersFor(next, artwork) })
}

export function chooseArtwork(editor: PhotoEditor, artwork: Artwork, face?: FaceName): void {
  const now = editor.fitting.get()
  if (!now) return
  if (face) {
    const isFront = face === 'front'
    changeFitting(editor, { faces: { ...now.faces, [face]: artwork }, ...(isFront && { artwork }) })
  } else changeFitting(editor, { artwork, corners: cornersFor(now, artwork) })
}

/** The corners of a fitted design where they are by now, however its layer was moved, drawn apart or cropped. */
function cornersOfLayer(layer: PhotoLayer, { corners }: Fitted): Quad {
  const { bounds, rotation, warpCorners } = uncropped(layer)
  const { place } = perspectiveOf(warpCorners ?? turnedCorners(bounds, rotation))
  const [a, b, c, d] = corners
  return [place(a.x, a.y), place(b.x, b.y), place(c.x, c.y), place(d.x, d.y)]
}

function fittingOf(layer: PhotoLayer, fitted: Fitted): OpenFitting {
  const corners = cornersOfLayer(layer, fitted)
  const { id, name, opacity, psdLayerMask } = layer
  return { ...fitted, corners, surface: corners, layerId: id, baseName: name, opacity, limit: psdLayerMask }
}

/** Lays a fitted design anew. */
export function editFitted(editor: PhotoEditor, layer: PhotoLayer): void {
  if (!layer.fitted) return
  editor.fitting.set(fittingOf(layer, layer.fitted))
  editor.tool.set('mockup')
  openPanel('mockup')
}

/** Back to the photo as it is. */
export function leaveFitting({ fitting, tool }: PhotoEditor): void {
  fitting.set(undefined)
  if (tool.get() === 'mockup') tool.set('move')
}

const nameOf = ({ artwork, faces }: OpenFitting) => (artwork ?? Object.values(faces)[0])?.name ?? ''

/** Puts the design into the photo, and says in which layer: a new one, or the one that showed it before. */
async function render(editor: PhotoEditor, open: OpenFitting, isWanted = () => true): Promise<string | undefined> {
  const { photo, run } = editor
  const fitter = createFitter()
  try {
    await Promise.all([fitter.setGround(editor, open), fitter.read(open)])
    const { corners, projection, bulge, rounding, light, box: turned, artwork, faces } = open
    const look = { projection, bulge, rounding, light, box: turned, artwork, faces }
    const { width, height } = photo.content.get()
    const { rendered } = await fitter.ask({ kind: 'render', look, corners, size: { width, height } })
    if (!rendered) return undefined
    const { packed, box } = rendered
    const src = await keepPixels(packed, photo.workspaceId)
    preparePixels(src, packed)
    if (!isWanted()) return undefined
    const share = ({ x, y }: Point): Point => ({ x: (x - box.x) / box.width, y: (y - box.y) / box.height })
    const [a, b, c, d] = corners
    const fitted: Fitted = { ...look, corners: [share(a), share(b), share(c), share(d)] }
    const own = { src, bounds: box, opacity: open.opacity, psdLayerMask: open.limit, fitted }
    const label = text('photos:step.fit', 'Fit design')
    const content = photo.content.get()
    const known = findLayer(content.layers, open.layerId)
    if (known) {
      const before = {
        rotation: undefined,
        warpCorners: undefined,
        preWarpBounds: undefined,
        srcCrop: undefined,
        originalBounds: undefined,
        painted: undefined,
      }
      const name = known.name === known.fitted?.artwork?.name ? nameOf(open) : known.name
      run(
        changeChosen(content, new Set([known.id]), label, (layer) =>
          croppedAs(layer, { ...layer, ...before, ...own, name }),
        ),
      )
      return known.id
    }
    const added = newLayer(nameOf(open), box, own)
    run({ ...addLayers(content, [added], open.baseId), label })
    return added.id
  } finally {
    fitter.close()
  }
}

const applied = new WeakSet<PhotoEditor>()

/** Applies the design that is being laid; once, however often somebody asks meanwhile. */
export async function applyFitting(editor: PhotoEditor): Promise<void> {
  const { fitting } = editor
  const open = fitting.get()
  if (!open || artworksOf(open).length === 0 || applied.has(editor)) return
  applied.add(editor)
  try {
    const layerId = await render(editor, open, () => fitting.get() !== undefined)
    const now = fitting.get()
    if (now && !layerId)
      showToast({
        kind: 'info',
        title: translations.t('photos:fitting.outside', 'The design is outside the photo'),
      })
    else if (now === open) leaveFitting(editor)
    // What was moved meanwhile goes on with the layer that is there now.
    else if (now) fitting.set({ ...now, layerId })
  } catch (error) {
    console.warn('The design could not be applied:', error)
    showToast({ kind: 'error', title: translations.t('photos:fitting.notTaken', 'The design could not be drawn') })
  } finally {
    applied.delete(editor)
  }
}

/** Shows other pixels of the same design, laid as it is by now. What was deleted meanwhile stays away. */
export async function renewFitted(editor: PhotoEditor, id: string, fitted: Fitted): Promise<void> {
  const find = () => findLayer(editor.photo.content.get().layers, id)
  const layer = find()
  if (layer) await render(editor, fittingOf(layer, fitted), () => find() !== undefined)
}
