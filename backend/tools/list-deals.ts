import * as v from 'valibot'
import { day, flag, idOf, oneOf, page, words } from '~/backend/server/tools/fields'
import { pageOf } from '~/backend/server/tools/recordTools'
import { tool } from '~/backend/server/tools/tool'

const query = `
  select d.id, d.name, d.value::float8, d.currency, d.stage, d.probability::float8,
    case when d.is_won then 'won' when d.is_closed then 'lost' else 'open' end as state,
    d.expected_close_date, d.actual_close_date, d.company_id, c.name as company, d.contact_id
  from filter_deals($2, $3, $4) d left join hub_companies c on c.id = d.company_id
  where ($5::text is null or $5 = case when d.is_won then 'won' when d.is_closed then 'lost' else 'open' end)
    and ($6::boolean is not true or d.owner_id = auth.uid())
  order by d.expected_close_date nulls last, d.id`

export default tool({
  title: 'List deals',
  description:
    'What is being sold or was sold, by the day on which it should close. For "deals that close this month" give the first and the last day of the month, and the state "open".',
  subject: 'customers',
  fields: v.strictObject({
    search: words('Words from the name of the deal, its company or its contact'),
    state: oneOf(['open', 'won', 'lost'], 'How it stands'),
    closes_from: day('The first day on which it should close'),
    closes_to: day('The last day on which it should close'),
    company_id: idOf('company'),
    contact_id: idOf('contact'),
    is_mine: flag('Only those for which this person answers'),
    page,
  }),
  answer: ({ search = '', state, closes_from, closes_to, company_id, contact_id, is_mine, page }, call) => {
    const criteria = {
      ...((closes_from || closes_to) && { closes: [`[${closes_from ?? ''},${closes_to ?? ''}]`] }),
      ...(company_id && { company_id: [company_id] }),
      ...(contact_id && { contact_id: [contact_id] }),
    }
    return pageOf(call, { kind: 'deal', page, query, values: [call.workspaceId, search, criteria, state, is_mine] })
  },
})
