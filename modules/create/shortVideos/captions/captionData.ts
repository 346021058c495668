import * as v from 'valibot'
import type { Json } from '~/packages/db/database.types'
import { usualStyle, type CaptionStyle, type OwnLook } from './captionLooks'
import type { CaptionLists, CaptionWord } from './captions'
import { usualSplits } from './lines'

/** All that a post keeps of its captions. */
export type CaptionData = CaptionLists & {
  style: CaptionStyle
  /** In ms: how much earlier the captions come than the words are said. */
  captionOffset: number
  /** Of the film that they were made for, in seconds. Another film has other words. */
  duration: number
  /** The times were estimated from a script. */
  isEstimated: boolean
  /** The film shows them as they are now. */
  isBurnt: boolean
}

const number = v.pipe(v.number(), v.finite())
const place = v.pipe(v.number(), v.integer(), v.minValue(0))
const list = <T extends v.GenericSchema>(schema: T) => v.fallback(v.array(schema), [])

const styleSchema = v.object({
  look: v.fallback(v.string(), 'plain'),
  fontFamily: v.optional(v.string()),
  fontWeight: v.optional(v.string()),
  textTransform: v.optional(v.picklist(['uppercase', 'lowercase', 'none'])),
  gradient: v.optional(v.object({ angle: number, from: v.string(), to: v.string() })),
  effect: v.fallback(v.picklist(['none', 'fire', 'lightning', 'galaxy']), 'none'),
  color: v.string(),
  accent: v.string(),
  emphasis: v.fallback(v.picklist(['none', 'color', 'box', 'size', 'underline', 'tilt']), 'color'),
  outline: v.optional(v.string()),
  box: v.optional(v.string()),
  hasPhrases: v.optional(v.boolean()),
})

const schema = v.object({
  words: v.array(v.object({ text: v.string(), start: number, end: number })),
  wordOverrides: list(v.object({ wordIndex: place, scale: v.optional(number), emoji: v.optional(v.string()) })),
  censoredWordIndices: list(place),
  splitPointIndices: list(place),
  zoomKeyframes: list(v.object({ startTime: number, endTime: number, scale: number })),
  blurRegions: list(
    v.object({
      id: v.string(),
      x: number,
      y: number,
      width: number,
      height: number,
      startTime: number,
      endTime: number,
    }),
  ),
  style: v.fallback(styleSchema, usualStyle),
  captionOffset: v.fallback(number, 0),
  duration: v.fallback(number, 0),
  isEstimated: v.fallback(v.boolean(), false),
  isBurnt: v.fallback(v.boolean(), false),
})

/** The captions of a post; none where nothing is stored that could be shown. */
export function readCaptionData(stored: Json): CaptionData | undefined {
  const { success, output } = v.safeParse(schema, stored)
  if (!success) return undefined
  return {
    ...output,
    splitPointIndices: output.splitPointIndices.length ? output.splitPointIndices : usualSplits(output.words),
  }
}

/** As it goes into the storage: without what only JavaScript knows. */
export const storedCaptions = (data: CaptionData): Json => JSON.parse(JSON.stringify(data))

/** Whether captions belong to a film of this length. */
export const fitsFilm = ({ duration }: Pick<CaptionData, 'duration'>, seconds: number): boolean =>
  duration === 0 || Math.abs(duration - seconds) < 1

export const newCaptions = (
  words: CaptionWord[],
  duration: number,
  { style = usualStyle, isEstimated = false }: { style?: CaptionStyle; isEstimated?: boolean } = {},
): CaptionData => ({
  words,
  wordOverrides: [],
  censoredWordIndices: [],
  splitPointIndices: usualSplits(words),
  zoomKeyframes: [],
  blurRegions: [],
  style,
  captionOffset: 0,
  duration,
  isEstimated,
  isBurnt: false,
})

const ownLooks = list(v.object({ id: v.string(), name: v.string(), style: styleSchema }))
export const readOwnLooks = (stored: Json | undefined): OwnLook[] => v.parse(ownLooks, stored ?? [])
