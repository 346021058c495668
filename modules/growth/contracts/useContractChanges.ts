/*
 * Binds the shared record changes to the contracts table, with the words for this kind of record
 * and the lists that a change touches: the contracts themselves and the count on the tab.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useRecordChanges } from '~/shared/records/useRecordChanges'
import type { Contract } from './contracts'

/** Making, changing and deleting the contracts of a company. */
export function useContractChanges() {
  const { t } = useTranslation('contracts')
  return useRecordChanges<Contract>({
    kind: 'contract',
    table: 'hub_company_contracts',
    lists: ['company-contracts', 'record-tab-count'],
    nameOf: ({ contract_name }) => contract_name,
    words: {
      notCreated: t('notCreated', 'The contract could not be created'),
      // The count picks the form: 1 gives "Contract deleted", 3 gives "3 contracts deleted".
      deleted: (count) =>
        t('deleted', {
          defaultValue_one: 'Contract deleted',
          defaultValue_other: '{{count}} contracts deleted',
          count,
        }),
    },
  })
}
