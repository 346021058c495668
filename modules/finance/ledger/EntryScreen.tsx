import { useQuery } from '@tanstack/react-query'
import { useParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { RecordView } from '~/shared/records/RecordView'
import { EntryView } from './EntryView'
import { journalList } from './journal'
import { entryQuery } from './journalData'

export function EntryScreen() {
  const { t } = useTranslation('finance')
  const { entryId = '' } = useParams()
  const query = useQuery(entryQuery(useWorkspaceId(), entryId))
  return (
    <RecordView
      query={query}
      failed={t('entry.failed', 'This entry could not be loaded')}
      missing={t('entry.missing', 'This entry does not exist, or you do not have access')}
      list={journalList}
    >
      {(entry) => <EntryView key={entry.id} entry={entry} />}
    </RecordView>
  )
}
