/*
 * Puts the layers read from a file into the open photo and tells the user what arrived. The layers
 * are shrunk if their picture is larger than the photo, moved to the wanted point, wrapped in one
 * group and run as a single step. The message is built from the layers as they were read, with
 * their original width and height, and the warnings follow it.
 */
import { layerScaler } from '~/modules/photos/compositor/scaleLayers'
import { addLayers } from '~/modules/photos/document/layerCommands'
import { boxAround, flattenLayers, moveLayer, scaleText } from '~/modules/photos/model/layerTree'
import { newLayer, type PhotoLayer } from '~/modules/photos/model/photoLayer'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import { text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import type { Point } from '~/shared/drawing/vectors/geometry'
import { showToast } from '~/shared/ui/showToast'
import type { ImportedLayers } from './importedLayers'

/** How many layers of each kind came along, in words. */
export function importStats(layers: PhotoLayer[]): string {
  const { t } = translations
  const all = flattenLayers(layers)
  // Nested layers count too, because the list is flattened. The kinds are not exclusive: a mask
  // frame with path data adds one to the vectors and one to the masks.
  const count = (is: (layer: PhotoLayer) => unknown) => all.filter(is).length
  const counts = {
    text: count(({ type }) => type === 'text'),
    image: count(({ type, name }) => type === 'raster-layer' && !/Fallback|Background/.test(name)),
    shape: count(({ shapeData }) => shapeData),
    vector: count(({ pathData }) => pathData),
    mask: count(({ isMaskFrame }) => isMaskFrame),
  }
  // A count of zero leaves false in the list, which the filter drops, so only kinds that occur are
  // named.
  return [
    counts.text > 0 &&
      t('photos:importStat.text', '{{count}} texts', { count: counts.text, defaultValue_one: '{{count}} text' }),
    counts.image > 0 &&
      t('photos:importStat.image', '{{count}} images', { count: counts.image, defaultValue_one: '{{count}} image' }),
    counts.shape > 0 &&
      t('photos:importStat.shape', '{{count}} shapes', { count: counts.shape, defaultValue_one: '{{count}} shape' }),
    counts.vector > 0 &&
      t('photos:importStat.vector', '{{count}} vectors', {
        count: counts.vector,
        defaultValue_one: '{{count}} vector',
      }),
    counts.mask > 0 &&
      t('photos:importStat.mask', '{{count}} masks', { count: counts.mask, defaultValue_one: '{{count}} mask' }),
  ]
    .filter(Boolean)
    .join(', ')
}

/** Says what came along, then what did not. */
export function tellImport(name: string, { layers, width, height, warnings }: ImportedLayers): void {
  const stats = importStats(layers)
  const title = translations.t('photos:import.done', 'Imported "{{name}}" — {{width}}×{{height}}px — {{stats}}', {
    name,
    width,
    height,
    stats,
  })
  showToast({ title, duration: 8000 })
  for (const warning of warnings) showToast({ kind: 'info', title: warning, duration: 12_000 })
}

/** The same layers in another size, for good. */
function resized(layers: PhotoLayer[], scale: number): PhotoLayer[] {
  // At full size the very same array goes back, and neither the scaler nor the text step runs.
  if (scale === 1) return layers
  const settle = (layer: PhotoLayer): PhotoLayer => ({
    ...layer,
    drawnScale: undefined,
    ...(layer.textData && { textData: scaleText(layer.textData, scale) }),
    ...(layer.children && { children: layer.children.map(settle) }),
  })
  // The scaler gets the whole tree once; settle then walks into the children itself, since text
  // sizes and drawnScale need settling at each depth.
  return layerScaler({ scale, x: 0, y: 0 })(layers).map(settle)
}

/** Adds the layers of a file to the photo, as one group and one step. What is larger than the photo is made to fit. */
export function finishLayerImport(editor: PhotoEditor, name: string, imported: ImportedLayers, at?: Point): void {
  const { photo } = editor
  const content = photo.content.get()
  // The 1 keeps small files from being enlarged. A picture of 4000×1000 in a photo of 1000×1000
  // gives min(1, 0.25, 1) = 0.25, so it becomes 1000×250.
  const scale = Math.min(1, content.width / imported.width, content.height / imported.height)
  const [width, height] = [imported.width * scale, imported.height * scale]
  // A point outside the photo counts as none, and the middle of the photo is used.
  const isWithin = at && at.x >= 0 && at.y >= 0 && at.x <= content.width && at.y <= content.height
  const middle = isWithin ? at : { x: content.width / 2, y: content.height / 2 }
  // It lies within the photo as far as it can.
  const place = (center: number, size: number, room: number) =>
    Math.round(Math.min(Math.max(0, center - size / 2), room - size))
  // The scale above keeps size within room, so the upper limit is not below zero. With center 950,
  // size 200 and room 1000, the start would be 850 and is held at 800.
  const [x, y] = [place(middle.x, width, content.width), place(middle.y, height, content.height)]
  const children = resized(imported.layers, scale).map((layer) => moveLayer(layer, x, y))
  // A file without layers adds no empty group and no step, but its message and warnings still
  // appear.
  if (children.length > 0) {
    // The group is as large as its layers together, which can differ from the size of the file's
    // picture.
    const group = newLayer(name, boxAround(children.map(({ bounds }) => bounds)), { type: 'group', children })
    photo.run({ ...addLayers(content, [group]), label: text('photos:step.import', 'Import') })
  }
  tellImport(name, imported)
}
