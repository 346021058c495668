import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import type { Company } from '~/modules/growth/services/company'
import { findOrCreateCompany } from '~/modules/growth/services/findOrCreateCompany'
import { companyQueries, invalidateCompanyQueries } from '~/modules/growth/services/invalidateCompanyQueries'
import { normalizeDomain } from '~/modules/growth/services/normalizeDomain'
import { useCaller } from '~/shared/records/useCaller'
import { useRecordChanges } from '~/shared/records/useRecordChanges'
import { showToast } from '~/shared/ui/showToast'
import type { CompanyChanges } from './companiesData'

type NewCompany = Partial<Company> & { /** Where it comes from. */ _source?: string }

const emptyAsNull = <Value>(value: Value) => value || null

/** Making, changing and deleting companies. */
export function useCompanyChanges() {
  const { t } = useTranslation()
  const queryClient = useQueryClient()
  const caller = useCaller()
  const { update, remove } = useRecordChanges<Company>({
    kind: 'company',
    table: 'hub_companies',
    lists: companyQueries,
    nameOf: ({ name }) => name,
    hasBin: true,
    words: {
      notCreated: t('crm:companies.notCreated', 'The company could not be created'),
      deleted: (count) =>
        count === 1
          ? t('crm:i18n.companyMovedToTrash', 'Company moved to trash')
          : t('crm:companies.deleted', {
              defaultValue_one: '1 company deleted',
              defaultValue_other: '{{count}} companies deleted',
              count,
            }),
    },
  })

  const create = useMutation({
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
          notes: emptyAsNull(notes),
        },
      })
      return { id: match.companyId, name: match.companyName, _created: match.created }
    },
    onSuccess: ({ name, _created }) => {
      invalidateCompanyQueries(queryClient)
      showToast({
        title: _created
          ? t('crm:companies.created', 'Company created')
          : t('crm:companies.linked', 'Linked to existing company "{{name}}"', { name }),
      })
    },
    meta: { failureTitle: t('crm:companies.notCreated', 'The company could not be created') },
  })

  return {
    create,
    remove,
    /** A domain is stored in the one form in which it is looked up. */
    update: (id: string, changes: CompanyChanges) =>
      update.mutateAsync({
        ...changes,
        ...('domain' in changes && { domain: normalizeDomain(changes.domain) ?? null }),
        id,
      }),
  }
}
