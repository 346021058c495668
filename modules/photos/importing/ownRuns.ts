import type { StyleRun } from '~/modules/photos/model/photoLayer'

const lookOf = (run: StyleRun | undefined) => JSON.stringify({ ...run, start: 0, end: 0 })

/** The looks within a text, as long as it is; nothing where all of it looks the same. */
export function ownRuns(runs: StyleRun[], { length }: string): { runs?: StyleRun[] } {
  if (runs.every((run) => lookOf(run) === lookOf(runs[0]))) return {}
  return { runs: runs.filter(({ start }) => start < length).map((run) => ({ ...run, end: Math.min(run.end, length) })) }
}
