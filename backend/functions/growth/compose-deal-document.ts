import * as v from 'valibot'
import { textsForPerson } from '~/backend/server/notices/inReadersLanguage'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const body = v.object({ dealId: v.pipe(v.string(), v.uuid()), mode: v.string() })

type Item = {
  product_id?: string
  name: string | null
  description: string | null
  quantity: number
  unit_price: number
  price_with_tax?: number | null
  tax_rate?: number | null
}
type LastProposal = {
  title: string
  template_id: string | null
  tax_rate: number | null
  is_foreign: boolean
  items: Item[]
}

const lastProposal = `
  select title, template_id, tax_rate::float, items,
    coalesce(currency <> (select currency from hub_deals where id = $1), false) as is_foreign from hub_proposals
  where deal_id = $1 and jsonb_typeof(items) = 'array' and items <> '[]' order by created_at desc limit 1`

/** Products whose names stand in what was written about the deal, with the number before the name, as in "240 × Breakfast plate".
 *  A price in another currency is none. */
const namedProducts = `
  with written as (
    select string_agg(text, E'\\n') as words from (
      select description as text from hub_deals where id = $1
      union all select content from hub_crm_notes where deal_id = $1
      union all select concat_ws(E'\\n', subject, description) from hub_crm_activities where deal_id = $1
      union all select concat_ws(E'\\n', summary, callback_notes) from hub_communication_logs where deal_id = $1
    ) all_texts)
  select p.id as product_id, p.name, p.description, p.tax_rate::float, case when p.tax_inclusive then p.price end::float as price_with_tax,
    coalesce(case when coalesce(p.currency, d.currency) is not distinct from coalesce(d.currency, p.currency) then internal.net_price(p) end, 0)::float as unit_price,
    coalesce(substring(lower(w.words) from '(\\d{1,6})\\s*(?:×|x|pcs?\\.?|pieces)?\\s*(?:of )?' || regexp_replace(lower(p.name), '([^[:alnum:] ])', '\\\\\\1', 'g'))::int, 1) as quantity
  from products p join hub_deals d on d.id = $1 and d.workspace_id = p.workspace_id, written w
  where p.is_active is not false and length(p.name) > 2 and position(lower(p.name) in lower(w.words)) > 0
  order by position(lower(p.name) in lower(w.words)) limit 30`

/** Proposes what to offer for a deal, and says why. Under the rights of whoever asks. */
export default edgeFunction(async ({ request, userId, asCaller }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { dealId } = await readBody(request, body)
  return asCaller(async (sql) => {
    const [deal] = await sql.query<{ name: string }>('select name from hub_deals where id = $1', [dealId])
    if (!deal) throw new FunctionProblem(404, 'This deal no longer exists')
    const t = await textsForPerson(sql, userId)
    const [last] = await sql.query<LastProposal>(lastProposal, [dealId])
    if (last) {
      const items = last.items.map((item) => ({
        ...item,
        unit_price: last.is_foreign ? 0 : item.unit_price,
        tax_rate: item.tax_rate ?? last.tax_rate,
      }))
      const { title } = last
      const rationale = [
        t('notices:draftAgain', 'These are the items of the last proposal for this deal, “{{title}}”.', { title }),
        last.is_foreign && t('notices:draftPriceless', 'Its prices are in another currency, and were left out.'),
      ]
      return {
        suggested_line_items: items,
        suggested_template_id: last.template_id,
        rationale: rationale.filter(Boolean).join(' '),
      }
    }
    const products = await sql.query<Item>(namedProducts, [dealId])
    const rationale =
      products.length > 0
        ? t(
            'notices:draftNamed',
            'These products are named in the notes of this deal, at the prices of your catalogue.',
          )
        : t(
            'notices:draftEmpty',
            'There is no earlier proposal for this deal, and its notes name none of your products.',
          )
    return { suggested_line_items: products, suggested_template_id: null, rationale }
  })
})
