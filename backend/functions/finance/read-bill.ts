import * as v from 'valibot'
import type { Json } from '~/packages/db/database.types'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { readBill } from './reading/readBill'

const question = v.object({
  workspace_id: v.pipe(v.string(), v.uuid()),
  text: v.pipe(v.string(), v.maxLength(2_000_000)),
  /** That of the form, for papers that only say "$" or "kr". */
  currency: v.optional(v.string()),
})

type Supplier = { name: string; company_id: string | null }

/** What the words of a supplier's paper say that belongs on a bill, with its lines and the supplier if we know them. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const { workspace_id, text, currency } = await readBody(call.request, question)
  const suppliers = await call.asCaller((sql) =>
    sql.query<Supplier>('select name, company_id from suppliers where workspace_id = $1', [workspace_id]),
  )
  const { supplier, title, total, tax, taxes, ...fields } = await readBill(
    text,
    suppliers.map(({ name }) => name),
    currency,
  )
  const known = suppliers.find(({ name }) => name.toLowerCase() === supplier?.trim().toLowerCase())
  const read = JSON.stringify({ supplier, title, total, tax, taxes, bill_number: fields.bill_number })
  const [lines] = total
    ? await call.asService((sql) =>
        sql.query<{ tax_rate: number; items: Json[] }>(
          'select tax_rate::float8, items from internal.lines_of_paper($1)',
          [read],
        ),
      )
    : []
  return { ...fields, ...lines, supplier, company_id: known?.company_id }
})
