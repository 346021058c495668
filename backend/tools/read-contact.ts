import { recordTool } from '~/backend/server/tools/recordTools'

export default recordTool({
  kind: 'contact',
  subject: 'customers',
  description:
    'All that is known of a person outside: how to reach them, their company, notes, and who looks after them.',
  query: `
    select c.id, c.full_name as name, c.email, c.phone, c.mobile, c.job_title, c.department, c.lead_status as status, c.lifecycle_stage,
      c.lead_source, c.company_id, company_name(c.company_id) as company, c.city, c.country, c.address, c.notes, c.tags,
      c.linkedin_url, p.display_name as owner, c.last_activity_at, c.created_at, c.updated_at
    from hub_contacts c left join profiles p on p.user_id = c.owner_id
    where c.id = $1 and c.workspace_id = $2 and c.deleted_at is null`,
})
