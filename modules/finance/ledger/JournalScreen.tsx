import { useQuery } from '@tanstack/react-query'
import { BookOpen, Plus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { LedgerPage } from '~/modules/finance/services/LedgerPage'
import { entryAddress } from '~/modules/finance/services/postings'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable } from '~/shared/records/RecordTable'
import { useRecordList } from '~/shared/records/useRecordList'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { EntryAmount } from './EntryAmount'
import { EntryBadge } from './EntryBadge'
import { journalList } from './journal'
import { journalColumns } from './journalColumns'
import { journalPageQuery } from './journalData'
import { JournalEntryDialog } from './JournalEntryDialog'

/** What is posted, day by day. */
export function JournalScreen() {
  const { t } = useTranslation('finance')
  const navigate = useNavigate()
  const control = useRecordList(journalList)
  const { selectedEntityId } = useSelectedEntity()
  const page = useQuery(journalPageQuery(useWorkspaceId(), control.state, selectedEntityId))
  const canEdit = useModuleAccess().canAccess('finance', 'contribute')
  const newEntry = canEdit && (
    <Button variant="primary" icon={Plus} onClick={() => control.openNew()}>
      {t('entry.new', 'New Entry')}
    </Button>
  )
  return (
    <LedgerPage scrolls={false} actions={newEntry}>
      <ListBar control={control} searchLabel={t('journal.search', 'Search entries')} columns={journalColumns} />
      <RecordTable
        control={control}
        query={page}
        columns={journalColumns}
        label={t('tabs.journal', 'Journal')}
        nameOf={({ reference, description }) => description ?? reference ?? ''}
        listRow={(entry) => ({
          href: entryAddress(entry.id),
          title: entry.description ?? entry.reference ?? '',
          detail: (
            <>
              {entry.reference} · <Day value={entry.entry_date} />
            </>
          ),
          end: <EntryAmount entry={entry} />,
          badge: <EntryBadge entry={entry} />,
        })}
        empty={
          <EmptyState
            icon={BookOpen}
            title={t('journal.empty', 'No entries yet')}
            text={t('journal.use', 'Write the first one, or move your balances over from other books')}
            actions={
              canEdit && (
                <>
                  <Button onClick={() => void navigate('/finance/ledger/opening-balances')}>
                    {t('tabs.opening', 'Opening balances')}
                  </Button>
                  {newEntry}
                </>
              )
            }
          />
        }
        noMatch={t('journal.noMatch', 'No entries match')}
        failed={t('journal.failed', 'Entries could not be loaded')}
      />
      {control.newWith !== undefined && (
        <JournalEntryDialog onClose={control.closeNew} onPosted={(id) => void navigate(entryAddress(id))} />
      )}
    </LedgerPage>
  )
}
