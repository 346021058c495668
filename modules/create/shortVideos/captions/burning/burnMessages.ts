import type { TimeRange } from '~/modules/create/shortVideos/film/cuts'
import type { CaptionEffect } from '~/modules/create/shortVideos/captions/captionLooks'
import type { BlurRegion, ZoomKeyframe } from '~/modules/create/shortVideos/captions/captions'
import type { Spot } from '~/modules/create/shortVideos/captions/drawCaption'

/** All that becomes part of a film, apart from its words. */
export type BurnOrder = {
  film: Blob
  bleeps: TimeRange[]
  blurRegions: BlurRegion[]
  zoomKeyframes: ZoomKeyframe[]
  effect: CaptionEffect
  /** Without them the film is only bleeped and blurred. */
  hasCaptions: boolean
}

/** What is read at a moment, as a picture; `key` is the same as long as nothing of it changes. */
export type DrawnCaption = { key: string; picture?: ImageBitmap; spot?: Spot }

export type ToBurner = { kind: 'burn'; order: BurnOrder } | { kind: 'caption'; id: number; caption: DrawnCaption }

export type FromBurner =
  /** Words are drawn by the page, which has their typefaces. */
  | { kind: 'caption'; id: number; time: number; width: number; height: number; known: string }
  | { kind: 'progress'; part: number }
  | { kind: 'done'; film: Blob }
  | { kind: 'failed'; problem: string }
