import type { UseQueryResult } from '@tanstack/react-query'
import { List } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { reasonOf } from '~/shared/notices/reasonOf'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { QueryView } from '~/shared/ui/QueryView'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { Skeleton } from '~/shared/ui/Skeleton'
import type { OutsideList } from './importsData'

type Props = {
  query: UseQueryResult<OutsideList[]>
  value: OutsideList | undefined
  onChange: (list: OutsideList | undefined) => void
}

/** The lists that a service has, with how many records are in each. */
export function ListChoice({ query, value, onChange }: Props) {
  const { t, i18n } = useTranslation('crm')
  if (query.isError) {
    return (
      <ErrorState
        size="panel"
        title={t('import.listsFailed', 'The lists could not be read')}
        text={reasonOf(query.error)}
        onRetry={() => void query.refetch()}
      />
    )
  }
  return (
    <QueryView
      query={query}
      skeleton={<Skeleton rows={4} />}
      empty={<EmptyState icon={List} size="panel" title={t('import.noLists', 'There are no lists yet')} />}
    >
      {(lists) => (
        <div className="max-h-72 overflow-y-auto">
          <RadioGroup
            label={t('import.list', 'Which list?')}
            options={lists.map(({ listId, name, size }) => ({
              value: listId,
              label: name,
              note: t('import.listSize', {
                count: size,
                defaultValue_one: '{{number}} record',
                defaultValue_other: '{{number}} records',
                number: size.toLocaleString(i18n.language),
              }),
            }))}
            value={value?.listId}
            onChange={(id) => onChange(lists.find(({ listId }) => listId === id))}
          />
        </div>
      )}
    </QueryView>
  )
}
