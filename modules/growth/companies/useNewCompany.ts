import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Company } from '~/shared/customers/company'
import { findOrCreateCompany } from '~/shared/customers/findOrCreateCompany'
import { invalidateCompanyQueries } from '~/shared/customers/invalidateCompanyQueries'
import { useCaller } from '~/shared/records/useCaller'
import { showToast } from '~/shared/ui/showToast'
import { placeOf } from './companies'

type NewCompany = Partial<Company> & { /** Where it comes from. */ _source?: string }

const emptyAsNull = <Value>(value: Value) => value || null

/** Makes a company, or finds the one that is meant. */
export function useNewCompany() {
  const { t } = useTranslation('crm')
  const queryClient = useQueryClient()
  const caller = useCaller()
  return useMutation({
    mutationFn: async ({ _source = 'manual', ...input }: NewCompany) => {
      const { industry, size, website, phone, email, status, owner_id, headquarters, notes } = input
      const match = await findOrCreateCompany({
        ...caller(),
        name: input.name ?? '',
        domain: input.domain || website,
        source: _source,
        additionalFields: {
          industry: emptyAsNull(industry),
          size: emptyAsNull(size),
          website: emptyAsNull(website),
          phone: emptyAsNull(phone),
          email: emptyAsNull(email),
          status: status || 'active',
          owner_id: emptyAsNull(owner_id),
          headquarters: emptyAsNull(headquarters),
          ...placeOf(headquarters),
          notes: emptyAsNull(notes),
        },
      })
      return { id: match.companyId, name: match.companyName, _created: match.created }
    },
    onSuccess: ({ name, _created }) => {
      invalidateCompanyQueries(queryClient)
      showToast({
        // "+" tells the same with the way to it.
        id: _created ? 'new-record' : undefined,
        title: _created
          ? t('companies.created', 'Company created')
          : t('companies.linked', 'Linked to existing company "{{name}}"', { name }),
      })
    },
    meta: { failureTitle: t('companies.notCreated', 'The company could not be created') },
  })
}
