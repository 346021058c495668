/*
 * Gathers the video elements of all pages and sums up their lengths, once as they are and once as
 * trimmed. Times are in seconds, rounded to thousandths.
 */
import type { DesignPage } from '~/shared/drawing/page/designPage'

export type VideoClipStats = {
  clipCount: number
  totalDuration: number
  effectiveDuration: number
  /**
   * Measured on the trimmed lengths, so a long video cut short may not be the longest.
   */
  longestClipDuration: number
  updatedAt: string
}

const toThousandth = (seconds: number) => Math.round(seconds * 1000) / 1000
/**
 * Rounded once after adding, so that 0.1 and 0.2 give 0.3 and the rounding of single clips doesn't
 * pile up.
 */
const sum = (values: number[]) => toThousandth(values.reduce((total, value) => total + value, 0))

/** How long the videos of a design are, whole and as they are trimmed; nothing where there are none. */
export function computeVideoClipStats(pages: DesignPage[], now: Date = new Date()): VideoClipStats | undefined {
  const clips = pages.flatMap(({ elements }) => elements.filter(({ type }) => type === 'video'))
  // Without this, the maximum of an empty list below would be minus infinity.
  if (!clips.length) return undefined
  const durations = clips.map(({ videoDuration = 0 }) => videoDuration)
  // A missing end means the full length: 10 seconds with a start of 2 play for 8. An end before
  // the start counts as zero and takes nothing from the sum.
  const played = clips.map(({ videoDuration = 0, videoStartTime = 0, videoEndTime = videoDuration }) =>
    Math.max(0, videoEndTime - videoStartTime),
  )
  return {
    clipCount: clips.length,
    totalDuration: sum(durations),
    effectiveDuration: sum(played),
    longestClipDuration: toThousandth(Math.max(...played)),
    updatedAt: now.toISOString(),
  }
}
