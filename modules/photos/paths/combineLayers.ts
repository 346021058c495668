import { type LayerChange, settleGroups } from '~/modules/photos/document/layerCommands'
import { isLocked, outermost, replaceLayers } from '~/modules/photos/model/layerTree'
import type { PhotoContent, PhotoLayer } from '~/modules/photos/model/photoLayer'
import { text } from '~/packages/core/text'
import { type BooleanOperation, booleanPathOperation, outlineOfLine } from '~/shared/drawing/vectors/paths/combinePaths'
import type { PathData as Area } from '~/shared/drawing/vectors/paths/pathCommands'
import { strokeOfPath } from '~/modules/photos/compositor/layerPaintBounds'
import { outlineCommands, withOutline } from './layerPaths'

export const canCombine = (layer: PhotoLayer): boolean =>
  (layer.shapeData !== undefined || layer.pathData !== undefined) && !layer.children && !layer.warpCorners

/** What is drawn by its line alone covers what the line covers. */
const isLine = ({ shapeData, pathData }: PhotoLayer) =>
  shapeData?.kind === 'line' ||
  (pathData !== undefined && !pathData.fillColor && pathData.commands.at(-1)?.type !== 'Z')

/** An area in the colour of a line. */
function filled(layer: PhotoLayer): PhotoLayer {
  const { shapeData, pathData } = layer
  const none = { strokeColor: null, strokeWidth: 0 }
  return {
    ...layer,
    ...(shapeData && { shapeData: { ...shapeData, fillColor: shapeData.strokeColor, ...none } }),
    ...(pathData && { pathData: { ...pathData, fillColor: pathData.strokeColor, ...none } }),
  }
}

function areaOf(layer: PhotoLayer): Area {
  const area: Area = { commands: outlineCommands(layer), fillRule: layer.pathData?.fillRule ?? 'nonzero' }
  const width = layer.shapeData?.strokeWidth ?? strokeOfPath(layer)
  return isLine(layer) ? outlineOfLine(area, { width: Math.max(1, width), cap: 'round', join: 'round' }) : area
}

/** One area of two, in pixels of the photo; nothing where none is left. */
export function pathBoolean(operation: BooleanOperation, first: Area, second: Area): Area | undefined {
  // Nothing that was left on the way: what is added to it is all there is.
  if (first.commands.length === 0) return operation === 'union' || operation === 'exclude' ? second : undefined
  const result = booleanPathOperation(first, second, operation)
  return result.success && result.path.commands.length > 0 ? result.path : undefined
}

/** Makes one path of the chosen shapes. It looks like the lowest of them, and lies where that one lay; null where nothing is left. */
export function combineLayers(
  { layers }: PhotoContent,
  ids: ReadonlySet<string>,
  operation: BooleanOperation,
): LayerChange | null {
  const members = outermost(layers, ids).filter((layer) => canCombine(layer) && !isLocked(layers, layer.id))
  const lowest = members.at(-1)
  if (!lowest || members.length < 2) return null
  const none: Area = { commands: [], fillRule: 'nonzero' }
  const joined = members
    .toReversed()
    .map(areaOf)
    .reduce((area, next) => pathBoolean(operation, area, next) ?? none)
  if (joined.commands.length === 0) return null
  const made = withOutline(isLine(lowest) ? filled(lowest) : lowest, joined.commands, joined.fillRule)
  const next = replaceLayers(layers, (layer) => (layer === lowest ? made : members.includes(layer) ? [] : layer))
  return {
    label: text('photos:step.combine', 'Combine shapes'),
    layers: settleGroups(next),
    chosen: new Set([made.id]),
  }
}
