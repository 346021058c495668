/*
 * Puts a picture into the photo as a pattern layer and changes that pattern later. A file is read
 * first and then handed to addPattern, which adds a layer as large as the photo, masked by the
 * selection. Later changes go through changePattern, which dragPattern runs live on each move and
 * settles when the press ends. gridOf gives the cell size that turns a drag in photo pixels into
 * offsets.
 */
import { addLayers, changeChosen, type LayerChange } from '~/modules/photos/document/layerCommands'
import { newLayer, type LayerPattern, type PhotoContent, type PhotoLayer } from '~/modules/photos/model/photoLayer'
import { turn } from '~/modules/photos/model/turned'
import { readPicture, type TakenPicture } from '~/modules/photos/pixels/readPicture'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import { selectionAsMask } from '~/modules/photos/selections/selectionAsMask'
import type { Press } from '~/modules/photos/stage/useStageGestures'
import { toPhoto } from '~/modules/photos/stage/view'
import { text } from '~/packages/core/text'
import type { Point } from '~/shared/drawing/vectors/geometry'
import { patternGrid } from './patternFill'

const label = text('photos:tool.pattern', 'Pattern')

/** The chosen layer, if it is filled with a pattern. */
export const patternInHand = (editor: PhotoEditor): PhotoLayer | undefined =>
  editor.chosenLayers().find(({ pattern }) => pattern)

/** The first tile as the photo has it. What is mirrored counts as one. */
export const gridOf = ({ width, height, mode, scale, spacingX, offsetX, offsetY, spacingY }: LayerPattern) => {
  // Mirroring doubles the sides just as buildPatternTile does, so this grid agrees with what is
  // drawn.
  const unit = {
    width: width * (mode === 'mirror-h' || mode === 'mirror-both' ? 2 : 1),
    height: height * (mode === 'mirror-v' || mode === 'mirror-both' ? 2 : 1),
  }
  // The layer keeps its scale in percent, while patternGrid takes a factor. A picture 200 wide,
  // mirrored across at 50 percent, gives a unit of 400 and a tile of 200.
  return { unit, ...patternGrid(unit, scale / 100, spacingX, offsetX, offsetY, spacingY) }
}

/**
 * Layers without a pattern come back untouched, so an id that no longer has one changes nothing.
 */
export const changePattern = (content: PhotoContent, id: string, next: Partial<LayerPattern>): LayerChange =>
  changeChosen(content, new Set([id]), label, (layer) =>
    layer.pattern ? { ...layer, pattern: { ...layer.pattern, ...next } } : layer,
  )

/** Fills what is selected, or all of the photo, with a picture on a layer of its own. */
export async function addPattern(editor: PhotoEditor, picture: TakenPicture): Promise<void> {
  const { photo, run } = editor
  const { width, height } = photo.content.get()
  const psdLayerMask = await selectionAsMask(editor)
  const pattern: LayerPattern = {
    width: picture.width,
    height: picture.height,
    mode: 'tile',
    scale: 100,
    spacingX: 0,
    offsetX: 0,
    offsetY: 0,
    rotation: 0,
  }
  const layer = newLayer(picture.name, { x: 0, y: 0, width, height }, { src: picture.src, pattern, psdLayerMask })
  // The choice and the content are read after the wait for the mask, so the layer joins the photo
  // as it stands by then.
  const [above] = photo.chosen.get()
  run({ ...addLayers(photo.content.get(), [layer], above), label })
}

export async function addPatternFile(editor: PhotoEditor, file: File): Promise<boolean> {
  const picture = await readPicture(file, editor.photo.workspaceId)
  // A picture that could not be read adds nothing, and the caller learns of it by false.
  if (picture) await addPattern(editor, picture)
  return picture !== undefined
}

/** Dragging moves the tiles within their layer. */
export function dragPattern(editor: PhotoEditor, from: Point): Partial<Press> {
  const { photo, view } = editor
  const layer = patternInHand(editor)
  if (!layer?.pattern) return {}
  // The pattern is kept as it was at the press. Every move adds the whole way since then to these
  // offsets, so nothing piles up between moves.
  const { pattern, id, rotation = 0 } = layer
  const { cellW, cellH } = gridOf(pattern)
  const start = toPhoto(view.get(), from)
  return {
    move(at) {
      const to = toPhoto(view.get(), at)
      // The way is turned back by the rotation of both layer and pattern, so it runs along the
      // rows and columns of the tiles.
      const by = turn({ x: to.x - start.x, y: to.y - start.y }, { x: 0, y: 0 }, -rotation - pattern.rotation)
      // In cells of 200, a way of 50 along the row adds 0.25. Offsets may leave the range from 0
      // to 1, as patternGrid wraps them.
      const next = { offsetX: pattern.offsetX + by.x / cellW, offsetY: pattern.offsetY + by.y / cellH }
      photo.runLive(changePattern(photo.content.get(), id, next), new Set([id]))
    },
    end: () => photo.settle(),
    giveUp: () => photo.settle(),
  }
}
