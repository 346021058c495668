import { useQuery } from '@tanstack/react-query'
import { FileX2 } from 'lucide-react'
import { Navigate, useParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'

const rowPlaceQuery = (id: string) =>
  backendQuery(['kb-databases', 'row', id], () =>
    backendClient.from('kb_database_rows').select('page_id').eq('id', id).limit(1),
  )

/** Leads to a row that was found: it opens beside its page. */
export function RowScreen() {
  const { t } = useTranslation('kb')
  const { rowId = '' } = useParams()
  return (
    <Page title={t('wiki.title', 'Wiki')} ground="sheet">
      <QueryView query={useQuery(rowPlaceQuery(rowId))} skeleton={<Skeleton rows={12} />}>
        {([row]) =>
          row ? (
            <>
              {/* Until its page is there. */}
              <Skeleton rows={12} />
              <Navigate to={`/knowledge/${row.page_id}?row=${rowId}`} replace />
            </>
          ) : (
            <EmptyState
              icon={FileX2}
              title={t('database.rowGone', 'This row can’t be found')}
              text={t('wiki.pageGoneText', 'It was deleted, or you may not open it')}
            />
          )
        }
      </QueryView>
    </Page>
  )
}
