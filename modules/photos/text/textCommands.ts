/*
 * Finds, makes and changes text layers. Changes to words, look and letter places share one path:
 * the text data is altered, the box is fitted to it again, and the name follows the words if it
 * did so before. Each such command gives back a LayerChange and leaves the content it was given as
 * it is. A change of width fits the box too, but leaves the name alone.
 */
import { changeChosen, type LayerChange } from '~/modules/photos/document/layerCommands'
import { isLocked } from '~/modules/photos/model/layerTree'
import {
  newLayer,
  type PhotoContent,
  type PhotoLayer,
  type TextData,
  type TextStyle,
} from '~/modules/photos/model/photoLayer'
import { isWithinLayer } from '~/modules/photos/model/turned'
import { columnSpans, nearestSpan } from '~/modules/photos/grids/layoutGrids'
import { text } from '~/packages/core/text'
import type { Point } from '~/shared/drawing/vectors/geometry'
import { fitText } from './fitText'
import { applyStyleToRange, baseStyleOf, changeWords, restyle } from './styleRuns'

const label = text('photos:step.text', 'Text')
const longestName = 40

/**
 * Blanks and line breaks in a row become one blank, and the name ends after 40 characters.
 */
const nameOf = (content: string) => content.replace(/\s+/g, ' ').trim().slice(0, longestName)

/** The topmost text that is seen at a point and may be changed. */
export function textAt({ layers: all }: PhotoContent, point: Point): PhotoLayer | undefined {
  const find = (layers: PhotoLayer[]): PhotoLayer | undefined => {
    for (const layer of layers) {
      // A hidden group hides its children too, as the search does not go into it.
      if (!layer.visible) continue
      const found = layer.textData ? isWithinLayer(layer, point) && layer : find(layer.children ?? [])
      // A locked text does not end the search: one that lies below it can still be found.
      if (found && !isLocked(all, found.id)) return found
    }
    return undefined
  }
  return find(all)
}

/** An empty text where somebody clicked: in the nearest column, or free and growing with its words. */
export function newText(content: PhotoContent, at: Point, settings: TextData): PhotoLayer {
  const { width, height, grids = [], snapMode = 'auto' } = content
  // A click outside the photo counts as one on its edge.
  const [x, y] = [Math.max(0, Math.min(width, at.x)), Math.max(0, Math.min(height, at.y))]
  const { fontSize, lineHeight = 1.2 } = settings
  const size = Math.ceil(fontSize * lineHeight)
  const span = nearestSpan(columnSpans(grids, width, snapMode), x)
  // In a column the width is fixed and lines wrap. Otherwise it starts at three times the font
  // size but at least 80: 80 for size 20, 120 for size 40.
  const bounds = span
    ? { x: span.left, y, width: span.width, height: size }
    : { x, y, width: Math.max(80, fontSize * 3), height: size }
  const textData = { ...settings, content: '', autoWidth: !span }
  // The empty name equals nameOf(''), so the layer takes its name from the first words written.
  return newLayer('', bounds, { type: 'text', textData })
}

const changeText = (content: PhotoContent, id: string, change: (data: TextData) => TextData): LayerChange =>
  changeChosen(content, new Set([id]), label, (layer) => {
    if (!layer.textData) return layer
    const before = layer.textData
    const next = fitText(layer, change(before))
    // The old name is compared with the old words: a layer 'Hello' with the words 'Hello' is
    // renamed as they change, one called 'Title' is not.
    const words = next.textData?.content ?? ''
    // A name that somebody gave stays.
    return layer.name === nameOf(before.content) ? { ...next, name: nameOf(words) } : next
  })

export const writeText = (content: PhotoContent, id: string, words: string): LayerChange =>
  changeText(content, id, (data) => changeWords(data, words))

/**
 * Runs and moved letters are not shifted here as they are in writeText, so a patch with other
 * content has to bring fitting ones.
 */
export const setText = (content: PhotoContent, id: string, patch: Partial<TextData>): LayerChange =>
  changeText(content, id, (data) => ({ ...data, ...patch }))

/** The look of some characters; without a range of all of them. */
export const styleText = (
  content: PhotoContent,
  id: string,
  patch: Partial<TextStyle>,
  range?: { start: number; end: number },
): LayerChange =>
  changeText(content, id, (data) => {
    const { start, end } = range ?? { start: 0, end: 0 }
    // A mere caret, a missing range and a range over everything all change the base itself instead
    // of laying a run over the whole text.
    if (start === end || end - start >= data.content.length) return restyle(data, patch)
    const runs = applyStyleToRange(data.runs, start, end, patch, data.content.length, baseStyleOf(data))
    return { ...data, runs }
  })

/** Moves single letters away from where they stand. */
export const moveLetters = (
  content: PhotoContent,
  id: string,
  { start, end }: { start: number; end: number },
  to: (before: Point) => Point,
): LayerChange =>
  changeText(content, id, (data) => {
    // A copy, so that the offsets in the earlier content stay untouched.
    const glyphOffsets = { ...data.glyphOffsets }
    for (let at = start; at < end; at++) {
      // Each move starts from the offset the letter already has, so moves can add up.
      const next = to(glyphOffsets[at] ?? { x: 0, y: 0 })
      if (next.x === 0 && next.y === 0) delete glyphOffsets[at]
      else glyphOffsets[at] = next
    }
    // Undefined rather than an empty object: drawTextLines sets letters singly as soon as offsets
    // are there at all.
    return { ...data, glyphOffsets: Object.keys(glyphOffsets).length > 0 ? glyphOffsets : undefined }
  })

/** Wider or narrower lines: from then on they wrap. */
export const setTextWidth = (content: PhotoContent, id: string, bounds: PhotoLayer['bounds']): LayerChange =>
  changeChosen(content, new Set([id]), text('photos:step.resize', 'Resize'), (layer) =>
    layer.textData ? fitText({ ...layer, bounds }, { ...layer.textData, autoWidth: false }) : layer,
  )
