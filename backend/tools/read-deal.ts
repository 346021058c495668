import { recordTool } from '~/backend/server/tools/recordTools'

export default recordTool({
  kind: 'deal',
  subject: 'customers',
  description: 'All that is known of a deal: its worth, its stage, its days, for whom it is and who answers for it.',
  query: `
    select d.id, d.name, d.description, d.value::float8, d.currency, d.stage, d.probability::float8,
      case when d.is_won then 'won' when d.is_closed then 'lost' else 'open' end as state, d.lost_reason,
      d.expected_close_date, d.actual_close_date, d.company_id, company_name(d.company_id) as company,
      d.contact_id, c.full_name as contact, d.custom_fields, p.display_name as owner, d.created_at, d.updated_at
    from hub_deals d left join hub_contacts c on c.id = d.contact_id left join profiles p on p.user_id = d.owner_id
    where d.id = $1 and d.workspace_id = $2 and d.deleted_at is null`,
})
