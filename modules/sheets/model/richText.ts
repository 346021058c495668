import type { RichTextRun, TextStyle } from './sheet'

const styles = ['bold', 'italic', 'underline', 'strikethrough', 'fontSize', 'fontFamily', 'textColor'] as const

const isAlike = (one: RichTextRun, other: RichTextRun) =>
  styles.every((name) => (one[name] || undefined) === (other[name] || undefined))

/** Without empty runs, and with neighbours that look the same as one. */
function joined(runs: RichTextRun[]): RichTextRun[] {
  const found: RichTextRun[] = []
  for (const run of runs) {
    const last = found.at(-1)
    if (run.text === '') continue
    if (last && isAlike(last, run)) found[found.length - 1] = { ...last, text: last.text + run.text }
    else found.push(run)
  }
  return found
}

/** Gives a part of the text another look. Places count letters over all runs. */
export function applyRunStyle(runs: RichTextRun[], start: number, end: number, style: TextStyle): RichTextRun[] {
  if (start >= end) return runs
  let at = 0
  const pieces = runs.flatMap((run) => {
    const [from, to] = [at, (at += run.text.length)]
    if (to <= start || from >= end) return run
    const [first, last] = [Math.max(0, start - from), Math.min(run.text.length, end - from)]
    return [
      { ...run, text: run.text.slice(0, first) },
      { ...run, ...style, text: run.text.slice(first, last) },
      { ...run, text: run.text.slice(last) },
    ]
  })
  return joined(pieces)
}

/** The runs after somebody has typed on: what was written has the look of what stands before it. */
export function retypeRuns(runs: RichTextRun[], text: string): RichTextRun[] {
  const before = runs.map((run) => run.text).join('')
  if (before === text) return runs
  let start = 0
  while (start < before.length && before[start] === text[start]) start++
  let tail = 0
  while (tail < Math.min(before.length, text.length) - start && before.at(-1 - tail) === text.at(-1 - tail)) tail++
  const written = text.slice(start, text.length - tail)
  const cut = (from: number, to: number) => {
    let at = 0
    return runs.map((run) => {
      const begin = at
      at += run.text.length
      return { ...run, text: run.text.slice(Math.max(0, from - begin), Math.max(0, to - begin)) }
    })
  }
  const head = joined(cut(0, start))
  const look = head.at(-1) ?? runs[0] ?? { text: '' }
  return joined([...head, { ...look, text: written }, ...cut(before.length - tail, before.length)])
}
