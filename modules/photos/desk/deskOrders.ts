import type { BrushRecord } from '~/modules/photos/brushes/brushRecord'
import type { StrokePoint } from '~/modules/photos/brushes/placeDabs'
import type { Rgb } from '~/modules/photos/model/photoLayer'
import type { LiquifyMode } from '~/modules/photos/retouching/liquify'
import type { RefineSettings } from '~/modules/photos/selections/refineEdge'
import type { SelectionMode } from '~/modules/photos/selections/photoSelection'
import type { Box, Point } from '~/shared/drawing/vectors/geometry'

/** What the page knows of a selection; its pixels stay in the worker. */
export type SelectionMark = { id: number; bounds: Box }

/** How pixels of a layer lie in the photo: x = a·u + c·v + e, y = b·u + d·v + f. */
export type Placing = [a: number, b: number, c: number, d: number, e: number, f: number]

export type SelectOrder =
  | { by: 'rectangle'; box: Box; mode: SelectionMode; feather: number }
  | { by: 'ellipse'; box: Box; mode: SelectionMode; feather: number }
  | { by: 'lasso'; points: Point[]; mode: SelectionMode; feather: number }
  | { by: 'color'; at: Point; tolerance: number; isContiguous: boolean; mode: SelectionMode }
  | { by: 'thing'; at: Point; radius: number; mode: SelectionMode }
  | { by: 'brush'; points: Point[]; radius: number; /** 0 to 1. */ hardness: number; mode: SelectionMode }
  | { by: 'subject'; mode: SelectionMode; cutOut?: ImageBitmap }
  | { by: 'opacity'; image: ImageBitmap; box: Box; mode: SelectionMode }
  | { by: 'all' | 'inverse' }
  | { by: ReshapeKind; size: number }

export const reshapeKinds = ['feather', 'grow', 'shrink', 'smooth', 'fillHoles', 'removeSpecks', 'soften'] as const
export type ReshapeKind = (typeof reshapeKinds)[number]

export type StrokeTool = 'brush' | 'eraser' | 'healing' | 'clone-stamp' | 'liquify'

export type StrokeOrder = {
  tool: StrokeTool
  /** Its sizes are in pixels of the layer. */
  brush: BrushRecord
  color: Rgb
  seed: number
  /** From the copied place to the painted one, in pixels of the layer. */
  offset?: Point
  /** Copies from what was given for that, not from the layer itself. */
  isFromElsewhere?: boolean
  /** Looks for the best match near the copied place. */
  isMatching?: boolean
  liquify?: { mode: LiquifyMode; strength: number }
}

/** How the layer's picture is drawn on the stage: so many pixels for all of it, from which place on. */
export type ShownPicture = { width: number; height: number; x: number; y: number }

export type LayerOrder = {
  width: number
  height: number
  /** Absent where only parts have changed. */
  base?: ImageBitmap
  tiles: { key: string; image?: ImageBitmap }[]
  placing: Placing
}

/** The photo as it is seen: all of it, where that has changed, and a part that is seen more closely. */
export type Looked = { image?: ImageBitmap; detail?: { image: ImageBitmap; region: Box } }

/** A part of the photo as it is seen, pixel by pixel. */
export type SeenPart = { image: ImageBitmap; x: number; y: number }

export type DeskOrder =
  | { kind: 'photo'; width: number; height: number }
  | ({ kind: 'seen' } & Looked)
  | { kind: 'select'; order: SelectOrder }
  | { kind: 'choose'; id: number | undefined }
  /** Draws the edge of the selection anew, or only shows how a part of the photo would be, so many times as large. */
  | { kind: 'refine'; settings: RefineSettings; isForLayer: boolean; shown?: { part: Box; scale: number } }
  /** With the edge that the pixels of the layer in hand have, where it is for that layer. */
  | {
      kind: 'mask'
      isForLayer?: boolean
      /** Without the small gaps that lights and letters leave in it. */ isFilled?: boolean
    }
  | { kind: 'layer'; layer: LayerOrder }
  | { kind: 'begin'; stroke: StrokeOrder; shown: ShownPicture }
  | { kind: 'move'; points: StrokePoint[] }
  /** With what is seen through the layer, where that is healed. */
  | { kind: 'end'; seen?: SeenPart }
  /** A stroke that was given up leaves nothing. */
  | { kind: 'cancel' }
  /** What the next strokes copy. */
  | { kind: 'copied'; seen: SeenPart }
  | { kind: 'clear'; shown: ShownPicture }
  | { kind: 'heal'; shown: ShownPicture; seen?: SeenPart }
  | { kind: 'cut' }
  | { kind: 'line'; canvas: OffscreenCanvas; isStill: boolean }
  | { kind: 'view'; zoom: number; x: number; y: number; width: number; height: number; ratio: number }

/** Parts of a layer that a stroke has changed, still to be packed. */
export type Touched = { batch: number; keys: string[] }

export type DeskAnswer = {
  selection?: SelectionMark
  touched?: Touched
  /** As a picture whose opacity is the strength of the selection, and where it lies. */
  mask?: { packed: Blob; box: Box }
  /** A part of a selection to be, as a picture whose opacity is its strength. */
  preview?: ImageBitmap
  problem?: string
}

export type DeskNews =
  | { kind: 'answer'; id: number; answer: DeskAnswer }
  | { kind: 'patch'; x: number; y: number; width: number; height: number; data: Uint8ClampedArray<ArrayBuffer> }
  | { kind: 'packed'; batch: number; key: string; packed: Blob }
