import * as v from 'valibot'
import { idOf, page, words } from '~/backend/server/tools/fields'
import { pageOf } from '~/backend/server/tools/recordTools'
import { tool } from '~/backend/server/tools/tool'

const query = `
  select c.id, c.full_name as name, c.email, coalesce(c.phone, c.mobile) as phone, c.job_title, c.lead_status as status,
    c.company_id, o.name as company, c.last_activity_at
  from find_contacts($2, $3) c left join hub_companies o on o.id = c.company_id
  where $4::uuid is null or c.company_id = $4
  order by c.full_name collate natural_order, c.id`

export default tool({
  title: 'List contacts',
  description: 'The people outside with whom the company deals, by name.',
  subject: 'customers',
  fields: v.strictObject({
    search: words('Words from a name, a mail address, a telephone number or a job title'),
    company_id: idOf('company'),
    page,
  }),
  answer: ({ search = '', company_id, page }, call) =>
    pageOf(call, { kind: 'contact', page, query, values: [call.workspaceId, search, company_id] }),
})
