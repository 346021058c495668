/*
 * Opens the editor for the id in the address, where the id "new" stands for a document not yet
 * saved. A stored document is loaded first and handed to the editor; a new one needs no loading.
 * When the editor saves a new document it changes the address, and this screen then loads that
 * document like any other.
 */
import { useQuery } from '@tanstack/react-query'
import { useParams } from 'react-router'
import { hrSetupAddress } from '~/shared/people/employee'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { BackToList } from '~/shared/ui/BackToList'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { arrangementQuery } from './arrangementsData'
import { ArrangementEditor } from './ArrangementEditor'

/** One document of HR, or a new one. */
export function ArrangementScreen() {
  const { t } = useTranslation('hrSetup')
  const { id = '' } = useParams()
  const isNew = id === 'new'
  // Switched off for "new", which is a word in the address and not the id of a row.
  const query = useQuery({ ...arrangementQuery(useWorkspaceId(), id), enabled: !isNew })
  // The query answers with a list, of which the first row counts, and the title stays empty until
  // it is there. The key mounts a fresh editor for each document, as the editor keeps its id in
  // state and would otherwise hold on to the former one.
  return (
    <Page
      title={isNew ? t('doc.new', 'New Document') : (query.data?.[0]?.name ?? '')}
      width="form"
      path={<BackToList href={`${hrSetupAddress}?tab=documents`} label={t('doc.toList', 'Go to the documents')} />}
    >
      {isNew ? (
        <ArrangementEditor />
      ) : (
        <QueryView
          query={query}
          errorTitle={t('doc.oneFailed', 'The document could not be loaded')}
          empty={<EmptyState title={t('doc.missing', 'This document no longer exists')} />}
        >
          {([document]) => document && <ArrangementEditor key={document.id} arrangement={document} />}
        </QueryView>
      )}
    </Page>
  )
}
