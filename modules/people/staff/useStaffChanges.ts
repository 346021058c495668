import type { Employee } from '~/shared/people/employee'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Database } from '~/packages/db/database.types'
import { useRecordChanges } from '~/shared/records/useRecordChanges'
import { staffQueries } from './staffData'

export type NewEmployee = Omit<Database['public']['Tables']['employees']['Insert'], 'workspace_id'>

/** Making, changing and deleting the records of people. */
export function useStaffChanges() {
  const { t } = useTranslation('staff')
  return useRecordChanges<Employee, NewEmployee>({
    kind: 'employee',
    table: 'employees',
    lists: staffQueries,
    nameOf: ({ legal_name }) => legal_name,
    words: {
      notCreated: t('notCreated', 'This person could not be added'),
      notChanged: t('notUpdated', 'Failed to update employee'),
      deleted: (count) =>
        t('deleted', {
          defaultValue_one: 'Record deleted',
          defaultValue_other: '{{count}} records deleted',
          count,
        }),
    },
  })
}
