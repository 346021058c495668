import { duckingWindow } from './duckingEnvelope'

/** How loud music may be at a time. */
export const duckedAt = (gains: Float32Array | undefined, time: number): number =>
  gains?.[Math.min(gains.length - 1, Math.floor(time / duckingWindow))] ?? 1
