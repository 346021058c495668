/*
 * Holds the words for each kind of run and the rules by which rows are grouped and times written.
 * `sortRuns` picks the latest row for each kind and subject and groups it by status and by
 * `isRunning`; the smaller helpers prepare single values for display. The current time comes in as
 * an argument, which lets tests fix it.
 */
import { text, type Text } from '~/packages/core/text'

export type OperationKind = 'health' | 'source' | 'catalogue' | 'regions' | 'migrations' | 'cutover' | 'defaults'

/**
 * The type demands words for each kind, and at run time these keys also decide which rows
 * `isKnown` lets through.
 */
export const operationTexts: Record<OperationKind, { title: Text; about: Text }> = {
  health: {
    title: text('rollout:runs.health', 'Check of all functions'),
    about: text('rollout:runs.healthAbout', 'Loads each function, and tries those that offer a check'),
  },
  source: {
    title: text('rollout:runs.source', 'Comparison with the source'),
    about: text('rollout:runs.sourceAbout', 'Finds functions that differ from their source'),
  },
  catalogue: {
    title: text('rollout:runs.catalogue', 'Descriptions of functions'),
    about: text('rollout:runs.catalogueAbout', 'Says of each function what it does'),
  },
  regions: {
    title: text('rollout:runs.regions', 'Functions by region'),
    about: text('rollout:runs.regionsAbout', 'Asks each region which functions it has'),
  },
  migrations: {
    title: text('rollout:runs.migrations', 'Schema by region'),
    about: text('rollout:runs.migrationsAbout', 'Compares the files of the schema with what each database has run'),
  },
  cutover: {
    title: text('rollout:runs.cutover', 'Access rules'),
    about: text('rollout:runs.cutoverAbout', 'Changes which accounts the rules of an app go by'),
  },
  defaults: {
    title: text('rollout:runs.defaults', 'Defaults'),
    about: text('rollout:runs.defaultsAbout', 'Changes what new rows of an app begin with'),
  },
}

export type OperationRow = {
  id: string
  kind: string
  subject: string
  operation: string
  status: string
  started_at: string
  completed_at: string | null
  updated_at: string
}

/**
 * In milliseconds. The comparison is strict, so a run silent for exactly 600,000 ms no longer
 * counts as running.
 */
const quiet = 10 * 60_000

/** From one that has been silent for ten minutes nothing more will come. */
export const isRunning = ({ status, updated_at }: Pick<OperationRow, 'status' | 'updated_at'>, now: number): boolean =>
  status === 'running' && now - Date.parse(updated_at) < quiet

/**
 * Kinds arrive as plain strings. Dropping those without words here lets the panel look up
 * `operationTexts` without a check.
 */
const isKnown = ({ kind }: OperationRow): boolean => kind in operationTexts

/** What goes on, what failed the last time, and what last went well. The newest runs come first. */
export function sortRuns<Row extends OperationRow>(rows: Row[], now: number) {
  // Rows must arrive newest first, as nothing is sorted here. A Map keeps the order of insertion,
  // so the groups stay newest first too.
  const newest = new Map<string, Row>()
  for (const row of rows.filter(isKnown)) {
    const key = `${row.kind} ${row.subject}`
    if (!newest.has(key)) newest.set(key, row)
  }
  // A cancelled run falls into none of the groups, yet it still hides older runs of its kind and
  // subject.
  const latest = [...newest.values()]
  return {
    running: latest.filter((row) => isRunning(row, now)),
    failed: latest.filter((row) => row.status === 'failed' || (row.status === 'running' && !isRunning(row, now))),
    done: latest.filter((row) => row.status === 'completed'),
  }
}

/** What a run has written down, line by line. */
export const linesOf = (value: unknown): string[] => (Array.isArray(value) ? value.map(String) : [])

/** "42 s", "3 min 5 s" */
export function writeDuration(milliseconds: number, language: string): string {
  // Rounded before it is split, so 119,600 ms becomes 120 seconds and "2 min 0 sec", not "1 min 60
  // sec".
  const seconds = Math.max(0, Math.round(milliseconds / 1000))
  const write = (value: number, unit: 'minute' | 'second') =>
    new Intl.NumberFormat(language, { style: 'unit', unit, unitDisplay: 'short' }).format(value)
  const minutes = Math.floor(seconds / 60)
  // Minutes are not gathered into hours: 3,725 seconds give 62 minutes and 5 seconds.
  return minutes > 0 ? `${write(minutes, 'minute')} ${write(seconds % 60, 'second')}` : write(seconds, 'second')
}

export const durationOf = ({ started_at, completed_at }: OperationRow): number | undefined =>
  completed_at ? Date.parse(completed_at) - Date.parse(started_at) : undefined
