/*
 * Checks the rows of the caption table and works out what was edited in them. Validation reports
 * problems by row and changes nothing; the diff turns rows back into clip fields, with a duration
 * in place of an end. The diff does not validate, so callers that need sound times must check the
 * rows first.
 */
import { type Text, text } from '~/packages/core/text'

/** A line of the table of captions, in ms of the film. */
export type CaptionRow = { clipId: string; text: string; startTime: number; endTime: number }

const problems = {
  start: text('videos:captions.startProblem', 'Start time must be >= 0'),
  end: text('videos:captions.endProblem', 'End time must be after start time'),
  overlap: text('videos:captions.overlap', 'Overlaps with previous caption'),
}

/** What is wrong, by the place of the row in the list. */
export function validateCaptionRows(rows: CaptionRow[]): { valid: boolean; errors: Map<number, Text> } {
  const errors = new Map<number, Text>()
  // Neighbours are compared in time order, but errors belong to the list as given, so each row
  // remembers its index.
  const ordered = rows
    .map((row, index) => ({ row, index }))
    .toSorted((first, second) => first.row.startTime - second.row.startTime)
  ordered.forEach(({ row, index }, place) => {
    const own = row.startTime < 0 ? problems.start : row.endTime <= row.startTime ? problems.end : undefined
    // A problem of its own replaces an overlap noted earlier for the same row. Such a row is not
    // compared with the next, since its end means nothing.
    if (own) return void errors.set(index, own)
    const next = ordered[place + 1]
    // The later of two overlapping rows gets the message. Rows that touch are fine: an end at 1000
    // and a start at 1000 pass.
    if (next && row.endTime > next.row.startTime && !errors.has(next.index)) errors.set(next.index, problems.overlap)
  })
  return { valid: errors.size === 0, errors }
}

export type CaptionChange = { clipId: string; startTime?: number; duration?: number; text?: string }

export function diffCaptionEdits(before: CaptionRow[], edited: CaptionRow[]): CaptionChange[] {
  const known = new Map(before.map((row) => [row.clipId, row]))
  return edited.flatMap((row) => {
    const former = known.get(row.clipId)
    if (!former) return []
    // Start and duration are written together even if only one end moved: 1000–2000 changed to
    // 1000–2500 gives start 1000 and duration 1500.
    const isMoved = row.startTime !== former.startTime || row.endTime !== former.endTime
    const change: CaptionChange = {
      clipId: row.clipId,
      ...(isMoved && { startTime: row.startTime, duration: row.endTime - row.startTime }),
      ...(row.text !== former.text && { text: row.text }),
    }
    // The clipId is always there, so a single key means that nothing changed.
    return Object.keys(change).length > 1 ? [change] : []
  })
}
