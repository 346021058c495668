import type { PhotoLayer } from '~/modules/photos/model/photoLayer'

/** What a file of another program becomes. */
export type ImportedLayers = {
  /** The topmost first, in pixels of their own picture. */
  layers: PhotoLayer[]
  width: number
  height: number
  dpi: number
  /** What did not come along as it was, each in one sentence. */
  warnings: string[]
}

export type Importing = {
  workspaceId: string
  signal?: AbortSignal
  /** From 0 to 1. */
  onProgress?: (share: number) => void
}

/** It could only be one picture. */
export class TooManyLayers extends Error {}

export const mostLayers = 2000
export const mostBytes = 1024 ** 3
export const mostPixels = 200_000_000
