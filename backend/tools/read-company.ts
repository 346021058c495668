import { recordTool } from '~/backend/server/tools/recordTools'

export default recordTool({
  kind: 'company',
  subject: 'customers',
  description: 'All that is known of a customer, partner or supplier, with notes and who looks after them.',
  query: `
    select c.id, c.name, c.domain, c.website, c.industry, c.size, c.employee_count, c.annual_revenue::float8, c.status, c.phone, c.email,
      c.headquarters, c.address, c.description, c.notes, c.tags, c.payment_terms, c.custom_fields, p.display_name as owner,
      c.created_at, c.updated_at
    from hub_companies c left join profiles p on p.user_id = c.owner_id
    where c.id = $1 and c.workspace_id = $2 and c.deleted_at is null`,
})
