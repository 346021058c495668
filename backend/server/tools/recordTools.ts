import * as v from 'valibot'
import type { Row } from '~/backend/server/database/database'
import { ToolProblem, tool, type Tool, type ToolCall } from './tool'

export const pageSize = 50
const notThere = 'No such record, or a closed one'

type Found = Row & { id: string }

type Listing = {
  /** Of all rows, where they don't name their own. */
  kind?: string
  page?: number
  /** `$1` is the place of the first row. One more is read than shown, to know whether there are others. */
  query: string
  /** From `$2` on. */
  values: unknown[]
}

/** A page of records, each with its link. */
export async function pageOf({ read, linkTo }: ToolCall, { kind, page = 1, query, values }: Listing) {
  const rows = await read<Found>(`${query} limit ${pageSize + 1} offset $1`, [(page - 1) * pageSize, ...values])
  return {
    records: rows.slice(0, pageSize).map((row) => ({ ...row, link: linkTo(kind ?? String(row.kind), row.id) })),
    ...(rows.length > pageSize && { next_page: page + 1 }),
  }
}

type Reading = Pick<Tool, 'subject' | 'description'> & {
  /** As the search names it. */
  kind: string
  /** Reads the record with the id `$1` in the workspace `$2`. */
  query: string
}

/** A tool that reads one record as a whole. */
export const recordTool = ({ kind, query, ...words }: Reading) =>
  tool({
    ...words,
    title: `Read a ${kind}`,
    kind,
    fields: v.strictObject({
      id: v.pipe(v.string(), v.uuid(), v.description(`The id of the ${kind}, as a list or search names it`)),
    }),
    answer: async ({ id }, { read, workspaceId, linkTo }) => {
      const [record] = await read(query, [id, workspaceId])
      if (!record) throw new ToolProblem(`There is no such ${kind}, or this person may not see it`, notThere)
      return { ...record, link: linkTo(kind, id) }
    },
  })
