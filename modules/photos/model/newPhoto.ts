/*
 * Makes vector documents that consist of one artboard with one raster layer of the same size. Both
 * exported makers hand a picture address to the same builder: one takes it from the caller, the
 * other draws a plain canvas and embeds it as PNG data.
 */
import { translations } from '~/packages/core/translations'
import {
  createVectorDocument,
  defaultNodeStyle,
  vectorId,
} from '~/shared/drawing/vectors/document/createVectorDocument'
import type { NodeOf, VectorDocument } from '~/shared/drawing/vectors/document/vectorDocument'
import type { RgbColor } from '~/shared/drawing/vectors/colors/colorValue'
import { identity } from '~/shared/drawing/vectors/geometry'

type Size = { width: number; height: number }

function documentOf(name: string, size: Size, fill: RgbColor, src: string, dpi?: number): VectorDocument {
  const empty = createVectorDocument(name)
  // One time for the document and both nodes, so that none seems to have been changed after it was
  // made.
  const now = empty.createdAt
  const bounds = { x: 0, y: 0, ...size }
  const common = { transform: identity, bounds, zIndex: 0, createdAt: now, updatedAt: now, ...size }
  // Made before either node, because the link runs both ways: the layer names the artboard as its
  // parent and the artboard lists the layer as its child.
  const id = vectorId('artboard')
  const layer: NodeOf<'raster-layer'> = {
    ...common,
    id: vectorId('layer'),
    type: 'raster-layer',
    name: translations.t('photos:start.ground', 'Background'),
    style: { ...defaultNodeStyle, blendMode: 'normal' },
    parentId: id,
    src,
  }
  const artboard: NodeOf<'artboard'> = {
    ...common,
    id,
    type: 'artboard',
    name,
    style: { ...defaultNodeStyle, fill },
    parentId: null,
    children: [layer.id],
  }
  // Without a dpi, or with 0, the metadata has no resolution entry at all; 300 gives 300 in both
  // directions.
  const resolution = dpi && { horizontal: dpi, vertical: dpi, unit: 'ppi' as const }
  return {
    ...empty,
    pages: [id],
    nodes: { [id]: artboard, [layer.id]: layer },
    fontRegistryId: '',
    metadata: { sourceType: 'native', ...(resolution && { resolution }) },
  }
}

/** A photo of one layer that shows a picture. */
export const createDocumentFromImage = (name: string, width: number, height: number, src: string): VectorDocument =>
  documentOf(name, { width, height }, { type: 'rgb', r: 255, g: 255, b: 255 }, src)

/**
 * The colour parts go unchanged into a CSS `rgb()`, so they run from 0 to 255.
 */
export type Background = { r: number; g: number; b: number; a: number }

/** An empty photo: one layer in the colour, or transparent where that has no opacity. */
export function createBlankDocument(width: number, height: number, background: Background, dpi: number) {
  const canvas = document.createElement('canvas')
  // The size has to be set before anything is drawn, as setting it clears a canvas. A fresh canvas
  // is transparent, so with an `a` of 0 there is nothing left to do.
  Object.assign(canvas, { width, height })
  const context = canvas.getContext('2d')
  const { r, g, b, a } = background
  if (context && a !== 0) {
    context.fillStyle = `rgb(${r}, ${g}, ${b})`
    context.fillRect(0, 0, width, height)
  }
  return documentOf('Untitled', { width, height }, { type: 'rgb', ...background }, canvas.toDataURL('image/png'), dpi)
}
