/*
 * Lists the candidates who have a background check and lets the user request a new one. The query
 * delivers candidates; the check is taken out of each, joined with the candidate's id and name,
 * and passed to the table as one flat row. The same rows serve the columns and the list view, and
 * both lead to the candidate.
 */
import { useQuery } from '@tanstack/react-query'
import { Plus, ShieldCheck } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Text } from '~/packages/core/text'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { DataTable } from '~/shared/ui/DataTable'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Progress } from '~/shared/ui/Progress'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { backgroundCheckOf, checkPackages, checkProviders, type BackgroundCheck } from './backgroundCheck'
import { candidateAddress, candidateName } from './recruitment'
import { checksQuery } from './recruitmentData'

/**
 * Kept in a module of its own, as it is needed only after the button was pressed.
 */
const CheckDialog = promptPart(() => import('./candidate/CheckDialog').then((file) => file.CheckDialog))

/** Candidates whose background is being looked into. */
export function Checks() {
  const { t } = useTranslation('recruitment')
  // The dialog stands beside the QueryView, not inside it, so it is not torn down when the view
  // turns from the empty state to the table. It is mounted while this is true and starts afresh
  // the next time.
  const [isAsking, setAsking] = useState(false)
  // Used twice: in the empty state and above the table, so there is a way to ask for a check in
  // either case.
  const add = (
    <Button icon={Plus} onClick={() => setAsking(true)}>
      {t('check.new', 'Request a check')}
    </Button>
  )
  return (
    <>
      <QueryView
        query={useQuery(checksQuery(useWorkspaceId()))}
        errorTitle={t('checks.failed', 'The checks could not be loaded')}
        empty={
          <EmptyState
            icon={ShieldCheck}
            title={t('checks.empty', 'No background checks yet')}
            text={t('checks.use', 'Note who looks into a candidate’s background, and what they look for')}
            actions={add}
          />
        }
      >
        {(candidates) => (
          <>
            <div className="flex shrink-0 justify-end px-4 py-2 md:px-6">{add}</div>
            <CheckTable
              checks={candidates.flatMap((candidate) => {
                // There may be no check to find on a candidate. The empty list then makes flatMap
                // drop that candidate, so the table never meets a row without a check.
                const check = backgroundCheckOf(candidate)
                return check ? [{ id: candidate.id, name: candidateName(candidate), ...check }] : []
              })}
            />
          </>
        )}
      </QueryView>
      {isAsking && <CheckDialog onClose={() => setAsking(false)} />}
    </>
  )
}

/**
 * The id and name are those of the candidate, not of the check, as the links are built from them.
 */
type ListedCheck = BackgroundCheck & { id: string; name: string }

function CheckTable({ checks }: { checks: ListedCheck[] }) {
  const { t } = useTranslation('recruitment')
  // Known names are translated; one that is not in the list is shown as it was stored, so a row
  // with an unfamiliar package or provider still says something.
  const word = (known: Text | undefined, name: string) => (known ? t(known.key, known.english) : name)
  // A package is an object with its name inside, while a provider below is the text itself, hence
  // the different lookups. The question mark covers a package that is not in the list.
  const partsOf = (check: ListedCheck) => word(checkPackages[check.package]?.name, check.package)
  const providerOf = ({ provider }: ListedCheck) => word(checkProviders[provider], provider)
  return (
    <DataTable
      label={t('checks.title', 'Background checks')}
      rows={checks}
      nameOf={({ name }) => name}
      columns={[
        {
          id: 'name',
          label: t('candidate.title', 'Candidate'),
          width: 180,
          sortBy: ({ name }) => name,
          cell: ({ id, name }) => (
            <Link to={candidateAddress(id)} className="ring-inset-focus font-medium">
              {name}
            </Link>
          ),
        },
        {
          id: 'status',
          label: t('common:column.status', 'Status'),
          width: 120,
          stays: true,
          // Sorts by the stored word, not by the label on the badge, so the order is the same in
          // each language.
          sortBy: ({ status }) => status,
          cell: ({ status }) => <StatusBadge status={status} />,
        },
        {
          id: 'progress',
          label: t('check.progress', 'Done'),
          width: 120,
          sortBy: ({ progress }) => progress,
          // Progress is stored in percent, and the bar is given a fraction: 45 becomes 0.45.
          // Sorting works on the stored number.
          cell: ({ progress }) => <Progress value={progress / 100} label={t('check.card', 'Background check')} />,
        },
        { id: 'parts', label: t('check.what', 'What is checked'), width: 240, grow: 2, sortBy: partsOf, cell: partsOf },
        { id: 'provider', label: t('check.by', 'Done by'), width: 160, sortBy: providerOf, cell: providerOf },
        {
          id: 'since',
          label: t('check.since', 'Since'),
          width: 118,
          // Sorts by the stored moment and not by the day as written, which would put the dates in
          // the order of their spelling.
          sortBy: ({ initiated_at }) => initiated_at,
          cell: ({ initiated_at }) => <Day value={initiated_at} />,
        },
      ]}
      listRow={(check) => ({
        href: candidateAddress(check.id),
        title: check.name,
        end: <Day value={check.initiated_at} />,
        detail: partsOf(check),
        badge: <StatusBadge status={check.status} />,
      })}
    />
  )
}
