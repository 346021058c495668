import { useQuery } from '@tanstack/react-query'
import { UsersRound } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ListBar } from '~/shared/records/ListBar'
import { sortOrder } from '~/shared/records/recordList'
import { RecordTable } from '~/shared/records/RecordTable'
import type { ListControl } from '~/shared/records/useRecordList'
import { EmptyState } from '~/shared/ui/EmptyState'
import type { Option } from '~/shared/ui/options'
import { contactColumns } from './contactColumns'
import { ContactColumnsPicker } from './ContactColumnsPicker'
import { choicesQuery, contactsQuery, foundCountQuery, type ContactsRequest } from './contactMigrationData'

const optionsOf = (values: string[] | undefined): Option[] => (values ?? []).map((value) => ({ value, label: value }))

/** The contacts that came over, to search and to narrow. */
export function ContactsTab({ control, total }: { control: ListControl; total: number | undefined }) {
  const { t } = useTranslation('admin')
  const { state, hiddenColumns, hideColumns, isNarrowed } = control
  const choices = useQuery(choicesQuery).data?.[0]
  const chosen = (id: string) => state.filters[id]?.[0] ?? 'all'
  const { column, ascending } = sortOrder(state.sort)
  const request: ContactsRequest = {
    page: state.page,
    sort: column,
    direction: ascending ? 'asc' : 'desc',
    search: state.search,
    // Whoever does not say where looks for a person.
    searchField: state.filters.in?.[0] ?? 'company',
    plan: chosen('plan'),
    locale: chosen('locale'),
    segment: chosen('segment'),
    hasWorkspace: chosen('workspace'),
  }
  const found = useQuery({ ...foundCountQuery(request), enabled: isNarrowed })
  const ids = contactColumns.map(({ id }) => id)
  return (
    <>
      <ListBar
        control={control}
        searchLabel={t('migration.search', 'Search contacts')}
        options={{ plan: optionsOf(choices?.plans), locale: optionsOf(choices?.locales) }}
        end={
          <span className="max-md:hidden">
            <ContactColumnsPicker
              visibleColumns={ids.filter((id) => !hiddenColumns.includes(id))}
              onColumnsChange={(shown) => shown.length > 0 && hideColumns(ids.filter((id) => !shown.includes(id)))}
            />
          </span>
        }
      />
      <RecordTable
        control={control}
        query={useQuery(contactsQuery(request))}
        columns={contactColumns}
        total={isNarrowed ? found.data : total}
        label={t('migration.contacts', 'Contacts')}
        nameOf={({ email, id }) => email ?? id}
        listRow={({ email, nickname, top_plan, locale }) => ({
          title: email ?? '',
          detail: [nickname, top_plan, locale].filter(Boolean).join(' · '),
        })}
        empty={
          <EmptyState
            icon={UsersRound}
            title={t('migration.noContacts', 'No contacts yet')}
            text={t('migration.noContactsText', 'Those that a migration brings over appear here.')}
          />
        }
        noMatch={t('migration.noMatch', 'No contacts match')}
        failed={t('migration.contactsFailed', 'The contacts could not be loaded')}
      />
    </>
  )
}
