import { useQuery } from '@tanstack/react-query'
import { CircleCheck } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link, useNavigate } from 'react-router'
import { accountsQuery } from '~/modules/finance/services/accountsQuery'
import { entryAddress } from '~/modules/finance/services/postings'
import type { LegalEntity } from '~/shared/companies/companies'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { DatePicker } from '~/shared/ui/DatePicker'
import { writeDay } from '~/shared/ui/days'
import { EmptyState } from '~/shared/ui/EmptyState'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { Steps } from '~/shared/ui/Steps'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { useToday } from '~/shared/ui/useToday'
import { FileBalances } from './FileBalances'
import type { ImportedFile } from './importedFile'
import { ManualBalances } from './ManualBalances'
import { manualLines, importedLines, openingProblem } from './openingBalances'
import { openingQuery } from './openingData'
import { ReviewBalances } from './ReviewBalances'

const nothingTyped: Record<string, number | null> = {}
const steps = ['method', 'enter', 'review', 'done'] as const

/** Moves the balances of other books over, as one entry. */
export function OpeningBalancesWizard({ company }: { company: LegalEntity }) {
  const { t, i18n } = useTranslation('finance')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const { data: accounts = [] } = useQuery(accountsQuery(workspaceId))
  const { data: former } = useQuery(openingQuery(workspaceId, company.id))
  const canEdit = useModuleAccess().canAccess('finance', 'contribute')
  const today = useToday()
  const [step, setStep] = useState<(typeof steps)[number]>('method')
  const [method, setMethod] = useState<'manual' | 'file'>('manual')
  const [date, setDate] = useState<string | null>(`${today.slice(0, 4)}-01-01`)
  // A long list is typed over days, and outlives a reload.
  const [amounts, setAmounts, forget] = usePersistedState(`zorvex:opening:${company.id}`, nothingTyped)
  const [file, setFile] = useState<ImportedFile>()
  const [problem, setProblem] = useState<string>()
  const [entryId, setEntryId] = useState<string>()
  const mappings = method === 'file' ? (file?.mappings ?? []) : []
  const lines =
    method === 'manual' ? manualLines(accounts, amounts) : importedLines(mappings, accounts, file?.style ?? 'usual')
  const companyName = company.legal_name ?? company.entity_name
  const isChartOnly = lines.length === 0 && mappings.some(({ action }) => action === 'create')

  const review = () => {
    const reason = isChartOnly ? undefined : openingProblem(lines)
    if (reason === 'few')
      return setProblem(t('openingBalances.enterAtLeastOne', 'Please enter at least one account balance.'))
    if (reason === 'uneven') {
      return setProblem(
        t('openingBalances.entryDoesNotBalance', 'The entry does not balance. Please check your amounts.'),
      )
    }
    setProblem(undefined)
    setStep('review')
  }

  if (!canEdit) {
    return (
      <EmptyState
        title={t('opening.closed', 'Only people who keep the books can move balances over')}
        text={t('opening.ask', 'An administrator can give you that right')}
      />
    )
  }
  return (
    <div className="mx-auto max-w-page px-4 py-6 md:px-6">
      <Steps
        current={steps.indexOf(step)}
        labels={[
          t('opening.method', 'Method'),
          t('opening.balances', 'Balances'),
          t('opening.review', 'Review'),
          t('opening.done', 'Done'),
        ]}
      />
      {step === 'method' && (
        <div className="mt-8 grid max-w-form gap-6">
          <p className="text-sm text-muted-foreground">
            {t('opening.text', 'Balances of {{company}} as they stood when you left your former books.', {
              company: companyName,
            })}
          </p>
          {former && (
            <p className="rounded-lg border bg-muted p-4 text-sm">
              {t('opening.former', 'There are opening balances from {{day}} already. New ones take their place.', {
                day: writeDay(former.entry_date, i18n.language),
              })}{' '}
              <Link to={entryAddress(former.id)} className="text-primary-text hover:underline">
                {former.reference}
              </Link>
            </p>
          )}
          <div className="w-48">
            <DatePicker label={t('opening.day', 'Conversion date')} required value={date} onChange={setDate} />
          </div>
          <RadioGroup
            label={t('opening.how', 'How do you want to begin?')}
            options={[
              {
                value: 'manual',
                label: t('opening.manual', 'Type the balances'),
                note: t('opening.manualText', 'A line for each account'),
              },
              {
                value: 'file',
                label: t('opening.file', 'Read them from a file'),
                note: t('opening.fileText', 'A list of balances or a whole chart of accounts, as CSV or a spreadsheet'),
              },
            ]}
            value={method}
            onChange={setMethod}
          />
          <div>
            <Button variant="primary" disabled={!date} onClick={() => setStep('enter')}>
              {t('continue', 'Continue')}
            </Button>
          </div>
        </div>
      )}
      {step === 'enter' && (
        <div className="mt-6">
          {method === 'manual' ? (
            <ManualBalances accounts={accounts} amounts={amounts} onChange={setAmounts} lines={lines} />
          ) : (
            <FileBalances accounts={accounts} file={file} onChange={setFile} lines={lines} />
          )}
          {problem && (
            <p role="alert" className="mt-4 text-sm text-red-text">
              {problem}
            </p>
          )}
          <div className="mt-6 flex gap-2">
            <Button onClick={() => setStep('method')}>{t('back', 'Back')}</Button>
            <Button variant="primary" disabled={method === 'file' && !file} onClick={review}>
              {t('opening.toReview', 'Review')}
            </Button>
          </div>
        </div>
      )}
      {step === 'review' && date && (
        <ReviewBalances
          {...{ lines, mappings, date, former, isChartOnly }}
          company={{ id: company.id, name: companyName }}
          onBack={() => setStep('enter')}
          onDone={(id) => {
            forget()
            setEntryId(id)
            setStep('done')
          }}
        />
      )}
      {step === 'done' && (
        <EmptyState
          icon={CircleCheck}
          title={
            entryId
              ? t('opening.posted', 'Your balances are here')
              : t('opening.accountsAdded', 'Your accounts are here')
          }
          text={entryId && t('opening.postedText', 'They stand in the trial balance from that day on')}
          actions={
            <Button
              variant="primary"
              onClick={() => void navigate(entryId ? '/finance/reports/trial-balance' : '/finance/ledger/accounts')}
            >
              {entryId ? t('tabs.trialBalance', 'Trial Balance') : t('tabs.accounts', 'Accounts')}
            </Button>
          }
        />
      )}
    </div>
  )
}
