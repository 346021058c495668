import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Pencil, Undo2 } from 'lucide-react'
import { useContext, useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { entryAddress, ledgerQueries, reverseJournalEntry } from '~/modules/finance/services/postings'
import { useCompanyOf } from '~/shared/companies/useCompanyOf'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Person } from '~/shared/people/Person'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { TextLink } from '~/shared/ui/TextLink'
import { Button } from '~/shared/ui/Button'
import { writeDay } from '~/shared/ui/days'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { PageStart } from '~/shared/ui/pageStart'
import { showToast } from '~/shared/ui/showToast'
import { TitleLine } from '~/shared/ui/TitleLine'
import { useFocusOnArrival } from '~/shared/ui/useFocusOnArrival'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { useToday } from '~/shared/ui/useToday'
import { RecordSteps } from '~/shared/records/RecordSteps'
import { EntryBadge } from './EntryBadge'
import { journalList } from './journal'
import { correctionOf } from './entryForm'
import { EntrySource } from './EntrySource'
import { EntryTable } from './EntryTable'
import { JournalAttachmentsPanel } from './JournalAttachmentsPanel'
import { useBooksCurrency } from '~/modules/finance/services/useBooksCurrency'
import { JournalEntryDialog } from './JournalEntryDialog'
import { journalPageQuery, reversalQuery, type WholeEntry } from './journalData'

/** An entry as it stands in the books. It is never edited: a mistake is taken back, and written again. */
export function EntryView({ entry }: { entry: WholeEntry }) {
  const { t, i18n } = useTranslation('finance')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const selectedEntityId = useCompanyOf(entry)
  const today = useToday()
  const canEdit = useModuleAccess().canAccess('finance', 'contribute')
  const [isCorrecting, setCorrecting] = useState(false)
  const books = useBooksCurrency(entry.entity_id)
  const name = entry.description || entry.reference || t('entry.one', 'Entry')
  const reference = entry.reference ?? ''
  usePageTitle(name)

  const reverse = useMutation({
    mutationFn: () => reverseJournalEntry(entry.id, today),
    meta: { failureTitle: t('entry.notReversed', 'The entry could not be reversed') },
    onSuccess: () =>
      Promise.all(
        [...ledgerQueries, 'invoices', 'invoices-totals', 'bills', 'bill-sums'].map((list) =>
          queryClient.invalidateQueries({ queryKey: [list] }),
        ),
      ),
  })
  const isPayment = entry.source_type === 'invoice' || entry.source_type === 'bill'
  const ask = (title: string, action: string) =>
    askToConfirm({
      title,
      text: isPayment
        ? t(
            'entry.reversePaymentText',
            'An opposite entry is posted today, and the invoice or bill counts as unpaid again.',
          )
        : t('entry.reverseText', 'An opposite entry is posted today. Both stay in the books.'),
      action,
      danger: false,
    })
  const takeBack = async () => {
    const title = t('entry.reverseTitle', 'Reverse {{name}}?', { name: reference })
    if (await ask(title, t('entry.reverse', 'Reverse'))) reverse.mutate()
  }
  /** Takes the entry back, then opens a form that is filled with it. */
  const createCorrectingEntry = async () => {
    const title = t('entry.correctAsk', 'Correct {{name}}?', { name: reference })
    if (await ask(title, t('entry.correct', 'Correct')))
      reverse.mutate(undefined, { onSuccess: () => setCorrecting(true) })
  }
  const leaveCorrection = () => {
    setCorrecting(false)
    showToast({
      title: t('entry.stands', 'The reversal of {{name}} stands', { name: reference }),
      text: t('entry.writeLater', 'You can write the corrected entry from this page at any time'),
    })
  }

  // Its document writes it anew. A corrected one beside that would count the same money twice.
  const isOfDocument = entry.source_type !== null
  const isOpen = canEdit && !entry.is_reversed && entry.entry_type !== 'reversal'
  return (
    <main {...useFocusOnArrival()} className="flex min-w-0 flex-1 flex-col overflow-y-auto bg-card outline-none">
      <header className="shrink-0 px-4 pt-3 md:px-6">
        <div className="flex h-8 items-center gap-1.5 text-sm text-muted-foreground">
          {useContext(PageStart)}
          <RecordSteps
            list={journalList}
            id={entry.id}
            readPage={(state) => queryClient.fetchQuery(journalPageQuery(workspaceId, state, selectedEntityId))}
          />
        </div>
        <div className="mt-1">
          <TitleLine
            isRecord
            title={name}
            beside={<EntryBadge entry={entry} />}
            actions={
              <>
                {isOpen && (
                  <>
                    {entry.entry_type === 'opening_balance' ? (
                      <Button icon={Pencil} onClick={() => void navigate('/finance/ledger/opening-balances')}>
                        {t('entry.replace', 'Replace')}
                      </Button>
                    ) : (
                      !isOfDocument && (
                        <Button icon={Pencil} loading={reverse.isPending} onClick={() => createCorrectingEntry()}>
                          {t('entry.correct', 'Correct')}
                        </Button>
                      )
                    )}
                    {isOfDocument ? (
                      <Button icon={Undo2} loading={reverse.isPending} onClick={() => takeBack()}>
                        {t('entry.reverse', 'Reverse')}
                      </Button>
                    ) : (
                      <MoreMenu
                        entries={[
                          { label: t('entry.reverse', 'Reverse'), icon: Undo2, onSelect: () => void takeBack() },
                        ]}
                      />
                    )}
                  </>
                )}
                {canEdit && entry.is_reversed && entry.entry_type === 'manual' && (
                  <Button icon={Pencil} onClick={() => setCorrecting(true)}>
                    {t('entry.writeAgain', 'Write corrected entry')}
                  </Button>
                )}
              </>
            }
          />
        </div>
        <dl className="flex flex-wrap gap-x-12 gap-y-3 py-4 text-sm">
          <Fact label={t('date', 'Date')}>{writeDay(entry.entry_date, i18n.language)}</Fact>
          <Fact label={t('reference', 'Reference')}>{reference}</Fact>
          <Fact label={t('company', 'Entity')}>{entry.entity?.legal_name ?? entry.entity?.entity_name}</Fact>
          {entry.created_by && (
            <Fact label={t('postedBy', 'Posted by')}>
              <Person id={entry.created_by} />
            </Fact>
          )}
          {entry.is_reversed && <ReversedBy entryId={entry.id} />}
        </dl>
      </header>
      <EntryTable entry={entry} canEdit={isOpen} />
      <div className="grid gap-x-12 gap-y-6 px-4 py-8 md:grid-cols-2 md:px-6">
        {entry.source_type && entry.source_id && <EntrySource type={entry.source_type} id={entry.source_id} />}
        <JournalAttachmentsPanel entryId={entry.id} />
      </div>
      {isCorrecting && (
        <JournalEntryDialog
          correction={{ form: correctionOf(entry, today, books), entityId: entry.entity_id, filesFrom: entry.id }}
          onClose={leaveCorrection}
          onPosted={(id) => void navigate(entryAddress(id))}
        />
      )}
    </main>
  )
}

function Fact({ label, children }: { label: string; children: ReactNode }) {
  return (
    <div>
      <dt className="text-xs text-muted-foreground">{label}</dt>
      <dd className="mt-0.5">{children}</dd>
    </div>
  )
}

function ReversedBy({ entryId }: { entryId: string }) {
  const { t } = useTranslation('finance')
  const { data } = useQuery(reversalQuery(entryId))
  if (!data) return null
  return (
    <Fact label={t('entry.reversedBy', 'Reversed by')}>
      <TextLink to={entryAddress(data.id)}>{data.reference}</TextLink>
    </Fact>
  )
}
