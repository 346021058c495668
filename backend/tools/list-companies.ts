import * as v from 'valibot'
import { page, words } from '~/backend/server/tools/fields'
import { pageOf } from '~/backend/server/tools/recordTools'
import { tool } from '~/backend/server/tools/tool'

const query = `
  select c.id, c.name, c.domain, c.industry, c.status, c.phone, c.email, c.headquarters
  from hub_companies c
  where c.workspace_id = $2 and c.deleted_at is null
    and ($3 = '' or c.name ilike '%' || literal_pattern($3) || '%' or c.domain ilike '%' || literal_pattern($3) || '%')
  order by c.name collate natural_order, c.id`

export default tool({
  title: 'List companies',
  description: 'Customers, partners and suppliers, by name.',
  subject: 'customers',
  fields: v.strictObject({ search: words('A part of the name or of the domain'), page }),
  answer: ({ search = '', page }, call) =>
    pageOf(call, { kind: 'company', page, query, values: [call.workspaceId, search.trim()] }),
})
