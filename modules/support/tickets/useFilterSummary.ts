import { colon } from '~/packages/core/languages/colon'
import { comma } from '~/packages/core/languages/comma'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWhoever } from '~/shared/people/useWhoever'
import type { ListState } from '~/shared/records/recordList'
import { describeTicketFilters } from './describeTicketFilters'
import { ticketList } from './ticketList'

/** Filters that stand elsewhere on the page: they choose a part of the list, and do not narrow it. */
export const places = ['tab', 'pipeline']

/** Says in one line by what a list is narrowed; nothing where it shows all. */
export function useFilterSummary({ search, filters }: Pick<ListState, 'search' | 'filters'>): string | undefined {
  const { t, i18n } = useTranslation('support')
  const whoIs = useWhoever()
  const nameOf = (id: string) => whoIs(id)?.display_name
  const one = (id: string) => filters[id]?.[0]
  if (!search && Object.keys(filters).every((id) => places.includes(id))) return undefined
  if (i18n.language.startsWith('en'))
    return describeTicketFilters({
      search,
      status: one('status'),
      priority: one('priority'),
      assignee: filters.assignee?.map(nameOf).filter(Boolean).join(comma()),
      date: one('date'),
      feature: one('feature'),
      workspace: one('workspace'),
    })
  const parts = ticketList.filters.flatMap((filter) => {
    const { id, label } = filter
    const chosen = places.includes(id) ? [] : (filters[id] ?? [])
    const choices = 'choices' in filter ? (filter.choices ?? []) : []
    const say = (value: string) => {
      const choice = choices.find((offered) => offered.value === value)
      if (choice) return t(choice.label.key, choice.label.english)
      return id === 'workspace' ? `${value.slice(0, 8)}…` : (nameOf(value) ?? value)
    }
    return chosen.length > 0 ? `${t(label.key, label.english)}${colon()}${chosen.map(say).join(comma())}` : []
  })
  return [search && `“${search}”`, ...parts].filter(Boolean).join(' · ')
}
