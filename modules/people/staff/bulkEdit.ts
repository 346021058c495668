import type { Employee } from '~/shared/people/employee'

export type BulkField =
  | 'reports_to'
  | 'department'
  | 'entity_id'
  | 'employment_status'
  | 'employment_type'
  | 'org_role'
  | 'start_date'
  | 'time_tracking_enabled'

/** What one chosen value changes in each record; undefined where there is nothing to change. */
export function bulkEditPatch(field: BulkField, value: string | null): Partial<Employee> | undefined {
  if (field === 'reports_to' || field === 'entity_id') return { [field]: value || null }
  if (field === 'time_tracking_enabled') return { time_tracking_enabled: value === 'true' }
  return value ? { [field]: value } : undefined
}
