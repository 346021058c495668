/*
 * Keeps the look of single characters as runs over a base style, and carries them through
 * restyling and typing. Runs are half-open ranges of string indexes. Each change of look first
 * resolves them into gapless stretches with full styles, then writes back only the stretches that
 * differ from the base. Typing instead moves the ends of the runs and the keys of moved letters by
 * comparing old and new words.
 */
import type { StyleRun, TextData, TextStyle } from '~/modules/photos/model/photoLayer'
import type { Point } from '~/shared/drawing/vectors/geometry'

const keys = ['bold', 'italic', 'color', 'fontFamily', 'fontSize'] as const

/** How characters look that no run changes. */
export const baseStyleOf = ({ bold = false, italic = false, color, fontFamily, fontSize }: TextData): TextStyle => ({
  bold,
  italic,
  color,
  fontFamily,
  fontSize,
})

/** How one character looks. */
export function styleAtCharacter(index: number, runs: StyleRun[] | undefined, base: TextStyle): TextStyle {
  // The first run that holds the index wins, and what it leaves undefined comes from the base.
  const run = runs?.find(({ start, end }) => start <= index && index < end)
  if (!run) return base
  const { bold, italic, color, fontFamily, fontSize } = run
  return {
    bold: bold ?? base.bold,
    italic: italic ?? base.italic,
    color: color ?? base.color,
    fontFamily: fontFamily ?? base.fontFamily,
    fontSize: fontSize ?? base.fontSize,
  }
}

const isSame = (one: TextStyle, other: TextStyle) => keys.every((key) => one[key] === other[key])

/** Neighbours that look the same, as few as there can be. */
export function stretchesOf(
  runs: StyleRun[] | undefined,
  base: TextStyle,
  start: number,
  end: number,
): { start: number; end: number; style: TextStyle }[] {
  // Edges on start or end themselves are left out, since both are added below. A run from 2 to 5
  // within 0 to 10 gives the places 0, 2, 5, 10.
  const edges = (runs ?? []).flatMap((run) => [run.start, run.end]).filter((edge) => edge > start && edge < end)
  const places = [...new Set([start, ...edges, end])].toSorted((one, other) => one - other)
  const stretches: { start: number; end: number; style: TextStyle }[] = []
  for (const [at, from] of places.slice(0, -1).entries()) {
    // No run begins or ends between two places, so the first character speaks for the whole
    // stretch.
    const [to = end, style] = [places[at + 1], styleAtCharacter(from, runs, base)]
    const last = stretches.at(-1)
    if (last && isSame(last.style, style)) last.end = to
    else stretches.push({ start: from, end: to, style })
  }
  return stretches
}

/** The runs after some characters were given another look; undefined where all look like the rest. */
export function applyStyleToRange(
  runs: StyleRun[] | undefined,
  start: number,
  end: number,
  patch: Partial<TextStyle>,
  length: number,
  base: TextStyle,
): StyleRun[] | undefined {
  if (start >= end || length === 0) return runs
  const to = Math.min(end, length)
  // The whole text is rebuilt in order: before, inside and behind the range. So the new runs come
  // out sorted and do not overlap.
  const changed = [
    ...(start > 0 ? stretchesOf(runs, base, 0, start) : []),
    ...stretchesOf(runs, base, start, to).map((one) => ({ ...one, style: { ...one.style, ...patch } })),
    ...(to < length ? stretchesOf(runs, base, to, length) : []),
  ]
  const next: StyleRun[] = []
  for (const { start: from, end: until, style } of changed) {
    if (isSame(style, base)) continue
    const { bold, italic } = style
    // Only what differs from the base is stored, so the rest goes on following the base. Bold and
    // italic are always written out.
    const own = Object.fromEntries(
      (['color', 'fontFamily', 'fontSize'] as const).flatMap((key) =>
        style[key] !== undefined && style[key] !== base[key] ? [[key, style[key]]] : [],
      ),
    )
    const run: StyleRun = { start: from, end: until, bold, italic, ...own }
    const last = next.at(-1)
    // The cuts at start and to can part neighbours that look alike; here they become one run
    // again.
    if (last?.end === from && isSame(last, run)) last.end = until
    else next.push(run)
  }
  return next.length > 0 ? next : undefined
}

/** The whole text in another look: what single words have of it goes. */
export function restyle(data: TextData, patch: Partial<TextStyle>): TextData {
  const before = baseStyleOf(data)
  const base = { ...before, ...patch }
  const length = data.content.length
  // Resolved against the old base, so each stretch has its full look before the patch goes over
  // it. A bold word in a text that turns red stays bold and turns red as well.
  const stretches = stretchesOf(data.runs, before, 0, length)
  let runs: StyleRun[] | undefined
  for (const { start, end, style } of stretches)
    runs = applyStyleToRange(runs, start, end, { ...style, ...patch }, length, base)
  return { ...data, ...patch, runs }
}

/** What was typed takes the look of the character before it, and moved letters go along with their text. */
export function changeWords(data: TextData, content: string): TextData {
  const { content: old, runs, glyphOffsets } = data
  let from = 0
  while (from < old.length && from < content.length && old[from] === content[from]) from++
  let kept = 0
  // The limits keep the common end from overlapping the common beginning: from 'aa' to 'aaa', from
  // is 2 and kept stays 0, so one letter was typed at 2.
  while (
    kept < old.length - from &&
    kept < content.length - from &&
    old[old.length - 1 - kept] === content[content.length - 1 - kept]
  )
    kept++
  const [removedTo, by] = [old.length - kept, content.length - old.length]
  // Places behind the removed part shift by the change in length, and those inside it fall back to
  // from.
  const move = (place: number, isEnd: boolean) => {
    if (place < from || (place === from && !isEnd)) return place
    return place >= removedTo ? place + by : Math.min(place, from)
  }
  const next = runs
    ?.map((run) => {
      // At its end a run grows with what is typed there.
      const end = run.end === from && removedTo === from ? run.end + Math.max(0, by) : move(run.end, true)
      // Text typed right before a run belongs to the character in front, so the run moves on. At
      // the very beginning there is no such character, and the run takes the new text in.
      const isPushed = run.start === from && removedTo === from && from > 0
      return { ...run, start: isPushed ? run.start + by : move(run.start, false), end }
    })
    .filter(({ start, end }) => end > start)
  const offsets = Object.entries(glyphOffsets ?? {}).flatMap(([key, offset]): [string, Point][] => {
    const place = Number(key)
    if (place < from) return [[key, offset]]
    // The offset of a removed letter goes with it.
    return place >= removedTo ? [[String(place + by), offset]] : []
  })
  return {
    ...data,
    content,
    runs: next?.length ? next : undefined,
    glyphOffsets: offsets.length > 0 ? Object.fromEntries(offsets) : undefined,
  }
}
