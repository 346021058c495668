import type pg from 'pg'
import { toText, type Cells } from './values'

/** `isKept`: its way to the rows is the same whatever the values, so that a connection plans it once. */
export type Statement = { text: string; values?: unknown[]; isKept?: boolean }

type Kept = { name: string; isReady: boolean }

/** What a connection knows by name, the latest used last. */
const kept = new WeakMap<pg.Connection, Map<string, Kept>>()
const mostKept = 50

function keep(wire: pg.Connection, text: string): Kept {
  const statements = kept.get(wire) ?? new Map<string, Kept>()
  kept.set(wire, statements)
  const [oldest] = statements
  let statement = statements.get(text)
  if (!statement && oldest && statements.size === mostKept) {
    statements.delete(oldest[0])
    statement = { name: oldest[1].name, isReady: false }
  }
  statement ??= { name: `kept${statements.size}`, isReady: false }
  statements.delete(text)
  statements.set(text, statement)
  return statement
}

/**
 * Sends `first` and a query together, as each way to the database and back costs more than a short query. It takes both as one
 * transaction, which ends by itself. Gives back the rows of the query.
 */
export const inOneTrip = (connection: pg.Client, first: Statement, query: Statement): Promise<Cells> =>
  new Promise((resolve, reject) => {
    const rows: Cells['rows'] = []
    let columns: Cells['columns'] | undefined
    const used: Kept[] = []
    const run = (wire: pg.Connection, { text, values = [], isKept }: Statement, describe = () => {}) => {
      const statement = isKept ? keep(wire, text) : { name: '', isReady: false }
      const { name, isReady } = statement
      // The name may stand for an older one, or for this one if the trip with it failed.
      if (isKept && !isReady) wire.close({ type: 'S', name }, true)
      if (!isReady) wire.parse({ name, text, types: [] }, true)
      used.push(statement)
      wire.bind({ statement: name, values: values.map(toText) }, true)
      describe()
      wire.execute(null, true)
    }
    const trip = {
      submit(wire: pg.Connection) {
        wire.stream.cork()
        run(wire, first)
        run(wire, query, () => wire.describe({ type: 'P' }, true))
        wire.sync()
        wire.stream.uncork()
      },
      // Only the query is asked for its columns, so that rows before them are no part of the answer.
      handleRowDescription({ fields }: { fields: { name: string; dataTypeID: number }[] }) {
        columns = fields.map(({ name, dataTypeID: type }) => ({ name, type }))
      },
      handleDataRow({ fields }: { fields: (string | null)[] }) {
        if (columns) rows.push(fields)
      },
      handleCommandComplete() {},
      handleEmptyQuery() {},
      handleError(error: Error) {
        // It may have been made for columns of another type.
        for (const statement of used) statement.isReady = false
        reject(error)
      },
      handleReadyForQuery() {
        for (const statement of used) statement.isReady = true
        resolve({ columns: columns ?? [], rows })
      },
    }
    connection.query(trip)
  })
