export type ImportRun = {
  id: string
  kind: string | null
  source: string | null
  name: string | null
  status: string | null
  error: string | null
  total: number | null
  done: number | null
  failed: number | null
  is_truncated: boolean | null
  wiki_folder_id: string | null
  created_by: string | null
  created_at: string
  folder: { name: string } | null
}

export const isRunning = ({ status }: Pick<ImportRun, 'status'>): boolean => status === 'running' || status === null

/** What a run is called: its folder, or the site it reads. */
export const nameOf = ({ folder, name, source }: Pick<ImportRun, 'folder' | 'name' | 'source'>): string =>
  folder?.name ?? name ?? (source ?? '').replace(/^https?:\/\//, '')

const longestNews = 7 * 86_400_000

/** Runs that say something to whoever began them: those under way, and what did not end well. Only the last one of a place counts. */
export function runsToShow(runs: ImportRun[], userId: string, seen: string[], now: number): ImportRun[] {
  const last = runs.filter((run, index) => runs.findIndex(({ source }) => source === run.source) === index)
  return last.filter((run) => {
    const isUnfinished = run.status === 'failed' || run.status === 'partial' || run.is_truncated === true
    return (
      run.created_by === userId &&
      !seen.includes(run.id) &&
      now - Date.parse(run.created_at) < longestNews &&
      (isRunning(run) || isUnfinished)
    )
  })
}
