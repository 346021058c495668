/*
 * Builds the plain element objects that a whiteboard is made of, and holds the sizes, colours and
 * stamps to choose from. The builders change no store; whoever calls them adds the result. Ids
 * come from the caller, except for pasted tables, whose notes get random ones. Stacking comes from
 * one shared table of levels, so a new kind of element needs its place there. Shapes start from
 * the box builder and pasted tables from the note builder, so changes to those two reach further
 * than their own elements.
 */
import type { CanvasElement } from '~/shared/drawing/page/element'
import { type Text, text } from '~/packages/core/text'

export type NoteSize = 'S' | 'M' | 'L'

/**
 * The Record type demands an entry for each NoteSize, so a new size does not compile until it has
 * its measures here.
 */
export const noteSizes: Record<NoteSize, { width: number; height: number; fontSize: number; label: Text }> = {
  S: { width: 140, height: 140, fontSize: 13, label: text('editor:whiteboard.small', 'Small') },
  M: { width: 220, height: 180, fontSize: 15, label: text('editor:whiteboard.medium', 'Medium') },
  L: { width: 300, height: 240, fontSize: 17, label: text('editor:whiteboard.large', 'Large') },
}

export const noteColors: { color: string; label: Text }[] = [
  { color: '#f9e2a0', label: text('editor:whiteboard.yellow', 'Yellow') },
  { color: '#f6c4b0', label: text('editor:whiteboard.peach', 'Peach') },
  { color: '#cfe1c3', label: text('editor:whiteboard.green', 'Green') },
  { color: '#c6dbe9', label: text('editor:whiteboard.blue', 'Blue') },
  { color: '#dccdf0', label: text('editor:whiteboard.purple', 'Purple') },
  { color: '#ffffff', label: text('editor:whiteboard.white', 'White') },
]
/**
 * The same value as the first of noteColors, written out again: change both together. Notes from a
 * pasted table get it too.
 */
export const firstNoteColor = '#f9e2a0'

/** Sections lie below lines, and lines below notes, in whatever order they are made. */
const levels = { section: 1, box: 5, connector: 8, note: 10, stamp: 20 }

/**
 * The name is cut to 30 characters while the text keeps all the words. The colour goes into both
 * stickyColor and fill.
 */
export function createStickyNote(
  id: string,
  x: number,
  y: number,
  words: string,
  color: string,
  size: NoteSize = 'M',
): CanvasElement {
  const { width, height, fontSize } = noteSizes[size]
  return {
    id,
    type: 'sticky',
    x,
    y,
    width,
    height,
    rotation: 0,
    opacity: 1,
    locked: false,
    visible: true,
    name: words.slice(0, 30),
    zIndex: levels.note,
    text: words,
    stickyColor: color,
    fill: color,
    stickySize: size,
    fontSize,
    fontFamily: 'Nunito Sans',
    fontWeight: '600',
    textAlign: 'center',
  }
}

/** A small note for each line of a copied table, side by side. */
export function notesOfTable(table: string): CanvasElement[] {
  // Empty cells are dropped before joining, so a gap in a row leaves no double space. Both kinds
  // of line ending are taken.
  const lines = table.split(/\r?\n/).map((line) => line.split('\t').filter(Boolean).join(' ').trim())
  const filled = lines.filter(Boolean)
  // As near to a square as possible: five notes get 3 columns, as the root of 5 is about 2.24, and
  // fill two rows. With no filled line this is 0, but then the map below never runs and nothing is
  // divided by it.
  const columns = Math.ceil(Math.sqrt(filled.length))
  const { width, height } = noteSizes.S
  return filled.map((line, at) => {
    // Counted from 0, 0 with gaps of 20. With three columns, the fifth note (at = 4) is in column
    // 1 and row 1, so it lies at 160, 160.
    const [x, y] = [(at % columns) * (width + 20), Math.floor(at / columns) * (height + 20)]
    return createStickyNote(crypto.randomUUID(), x, y, line, firstNoteColor, 'S')
  })
}

/**
 * What is left out becomes 8, 14 and '600'. A radius of 0 is kept, since only null and undefined
 * are replaced.
 */
type BoxOptions = { borderRadius?: number; fontSize?: number; fontWeight?: string }

export function createBoxShape(
  id: string,
  x: number,
  y: number,
  width: number,
  height: number,
  label: string,
  fill: string,
  options: BoxOptions = {},
): CanvasElement {
  return {
    id,
    type: 'svg-path',
    shape: 'rectangle',
    x,
    y,
    width,
    height,
    rotation: 0,
    opacity: 1,
    locked: false,
    visible: true,
    name: label,
    text: label,
    zIndex: levels.box,
    fill,
    borderRadius: options.borderRadius ?? 8,
    stroke: 'hsl(0 0% 80%)',
    strokeWidth: 1,
    fontSize: options.fontSize ?? 14,
    fontFamily: 'Plus Jakarta Sans',
    fontWeight: options.fontWeight ?? '600',
    textAlign: 'center',
  }
}

/** A rectangle or a circle into which words can be written. */
export function createShape(id: string, type: 'rectangle' | 'circle', box: Required<Place>): CanvasElement {
  // Borrows the fields of a box, then puts its own type over svg-path and takes away the name,
  // which would otherwise be an empty string.
  const look = { ...createBoxShape(id, box.x, box.y, box.width, box.height, '', '#ffffff'), type, name: undefined }
  // Taken out because the box says 'rectangle' here, which would be wrong for a circle.
  const { shape: _, ...fields } = look
  return { ...fields, stroke: '#8a93a3', strokeWidth: 2, fontSize: 18 }
}

type Place = { x: number; y: number; width: number; height: number }

export const createSection = (id: string, box: Place, name: string): CanvasElement => ({
  id,
  type: 'section',
  ...box,
  name,
  zIndex: levels.section,
})

/**
 * The place is the upper left corner, not the middle: voting adds half the size to find the
 * middle.
 */
export const createStamp = (id: string, emoji: string, x: number, y: number, size: number): CanvasElement => ({
  id,
  type: 'stamp',
  x,
  y,
  width: size,
  height: size,
  name: `Stamp ${emoji}`,
  stampEmoji: emoji,
  zIndex: levels.stamp,
})

/**
 * The ends are spread last, so a zIndex among them wins over the usual level. Ids of notes are
 * enough; the store works out the points when the line is added.
 */
export const createConnector = (id: string, ends: Partial<CanvasElement>): CanvasElement => ({
  id,
  type: 'connector',
  zIndex: levels.connector,
  ...ends,
})

export const stampSizes = [32, 48, 64, 96]
/**
 * The label is for people to read. A stamp on the board stores the emoji itself, also in its name.
 */
export const stampEmojis: { emoji: string; label: Text }[] = [
  { emoji: '👍', label: text('editor:whiteboard.stamp.thumbsUp', 'Thumbs up') },
  { emoji: '❤️', label: text('editor:whiteboard.stamp.heart', 'Heart') },
  { emoji: '⭐', label: text('editor:whiteboard.stamp.star', 'Star') },
  { emoji: '✅', label: text('editor:whiteboard.stamp.done', 'Done') },
  { emoji: '🔥', label: text('editor:whiteboard.stamp.fire', 'Fire') },
  { emoji: '🎉', label: text('editor:whiteboard.stamp.party', 'Party') },
  { emoji: '💡', label: text('editor:whiteboard.stamp.idea', 'Idea') },
  { emoji: '🚀', label: text('editor:whiteboard.stamp.rocket', 'Rocket') },
  { emoji: '👀', label: text('editor:whiteboard.stamp.eyes', 'Eyes') },
  { emoji: '👏', label: text('editor:whiteboard.stamp.clap', 'Clapping hands') },
  { emoji: '❓', label: text('editor:whiteboard.stamp.question', 'Question') },
  { emoji: '❗', label: text('editor:whiteboard.stamp.attention', 'Attention') },
  { emoji: '👎', label: text('editor:whiteboard.stamp.thumbsDown', 'Thumbs down') },
  { emoji: '😄', label: text('editor:whiteboard.stamp.smile', 'Smile') },
  { emoji: '🤔', label: text('editor:whiteboard.stamp.thinking', 'Thinking') },
]
