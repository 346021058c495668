import type { UseQueryResult } from '@tanstack/react-query'
import { SearchX } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { isUnknownId } from '~/packages/db/backendError'
import { isObject } from '~/packages/db/isObject'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import type { RecordList } from './recordList'
import { RecordSkeleton } from './RecordSkeleton'

type Props<Row> = {
  query: Pick<UseQueryResult<Row | null>, 'data' | 'error' | 'isPending' | 'isPaused' | 'refetch'> &
    Partial<Pick<UseQueryResult, 'isFetching' | 'isFetchedAfterMount'>>
  /** Somebody goes on writing from it: what was read earlier does not show in place of what is stored now. */
  isEdited?: boolean
  /** What its head shows besides, such as a next step: it stands together with the record, so that nothing moves. */
  alongside?: Pick<UseQueryResult, 'isLoading'>
  /** "This contact could not be loaded" */
  failed: string
  /** "This contact no longer exists, or you do not have access" */
  missing: string
  /** The list in which it would stand. */
  list: RecordList
  children: (record: Row) => ReactNode
}

const idOf = (record: unknown) => (isObject(record) ? record.id : undefined)

/** The record of a page, or a word about why there is none. */
export function RecordView<Row>({ query, isEdited, alongside, failed, missing, list, children }: Props<Row>) {
  const { t } = useTranslation('common')
  const navigate = useNavigate()
  const frame = (content: ReactNode) => (
    <main className="flex min-w-0 flex-1 flex-col bg-card px-4 pt-6 md:px-6">{content}</main>
  )
  const id = idOf(query.data)
  const [openId, setOpenId] = useState<unknown>()
  // Once it is open, nothing that is read again takes away what somebody has typed.
  const isOlder = isEdited && id !== openId && query.isFetching && !query.isFetchedAfterMount
  if (isEdited && !isOlder && id !== openId) setOpenId(id)
  // Without a connection nothing is on its way.
  if ((query.isPending && !query.isPaused) || alongside?.isLoading || isOlder) return <RecordSkeleton />
  if (query.data === null || isUnknownId(query.error)) {
    return frame(
      <EmptyState
        icon={SearchX}
        title={missing}
        actions={<Button onClick={() => void navigate(list.href)}>{t('toList', 'Go to the list')}</Button>}
      />,
    )
  }
  if (query.data === undefined) {
    return frame(
      <QueryView query={query} errorTitle={failed}>
        {() => null}
      </QueryView>,
    )
  }
  return children(query.data)
}
