import type pg from 'pg'
import type { Row } from './database'
import { fromText, toText } from './values'

export type Statement = { text: string; values?: unknown[] }

type Column = { name: string; dataTypeID: number }

/**
 * Sends `first` and a query together, as each way to the database and back costs more than a short query. It takes both as one
 * transaction, which ends by itself. Gives back the rows of the query.
 */
export const inOneTrip = (connection: pg.Client, first: Statement, { text, values = [] }: Statement): Promise<Row[]> =>
  new Promise((resolve, reject) => {
    const rows: Row[] = []
    let columns: Column[] | undefined
    const run = (wire: pg.Connection, statement: Statement, describe = () => {}) => {
      wire.parse({ name: '', text: statement.text, types: [] }, true)
      wire.bind({ values: statement.values?.map(toText) }, true)
      describe()
      wire.execute(null, true)
    }
    const trip = {
      submit(wire: pg.Connection) {
        wire.stream.cork()
        run(wire, first)
        run(wire, { text, values }, () => wire.describe({ type: 'P' }, true))
        wire.sync()
        wire.stream.uncork()
      },
      // Only the query is asked for its columns, so that rows before them are no part of the answer.
      handleRowDescription: ({ fields }: { fields: Column[] }) => void (columns = fields),
      handleDataRow({ fields }: { fields: (string | null)[] }) {
        const read = ({ name, dataTypeID }: Column, index: number) => {
          const value = fields[index] ?? null
          return [name, value === null ? null : fromText(value, dataTypeID)]
        }
        if (columns) rows.push(Object.fromEntries(columns.map(read)))
      },
      handleCommandComplete() {},
      handleEmptyQuery() {},
      handleError: reject,
      handleReadyForQuery: () => resolve(rows),
    }
    connection.query(trip)
  })
