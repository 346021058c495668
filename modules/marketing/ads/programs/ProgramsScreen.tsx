/*
 * Lists the ad programs of the workspace in a table, with a badge, the networks, the budget and
 * the start of each. The columns and the compact list rows draw on the same small helpers for
 * name, networks, link and status, so both forms say the same. Name, budget and start come from
 * the first spec of a program, and each helper copes with there being none. Editors also get a
 * button for a new program, in the header and in the empty state.
 */
import { comma } from '~/packages/core/languages/comma'
import { useQuery } from '@tanstack/react-query'
import { Plus, Rocket } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type ProgramStatus, rollupProgramStatus } from '~/packages/core/marketing/programs/programStatus'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { Screen } from '~/shared/nav/feature'
import { DataTable, type TableColumn } from '~/shared/ui/DataTable'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { QueryView } from '~/shared/ui/QueryView'
import { RecordLink } from '~/shared/ui/RecordLink'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { adPlatformNames, adPlatformOf, formatAdMoney } from '~/modules/marketing/ads/ads'
import { AdsPage } from '~/modules/marketing/ads/AdsPage'
import { useAdPermissions } from '~/modules/marketing/ads/useAdPermissions'
import { inOrder, isPlanned, programAddress, programStates } from './programs'
import { programsQuery, type ListedProgram } from './programsData'
import { useNewProgram } from './useNewProgram'

/** All ad programs, each in one word. */
export function ProgramsScreen() {
  const { t } = useTranslation('adPrograms')
  const query = useQuery(programsQuery(useWorkspaceId()))
  const { isAdEditor } = useAdPermissions()
  const begin = useNewProgram()
  const columns = useColumns()
  // The compact list rows need the same links as the name column, which gets its own copy of this
  // function.
  const addressOf = useAddressOf()
  // One element for both places. For anyone who is not an editor it is false, which renders
  // nothing.
  const newProgram = isAdEditor && (
    <HeaderButton
      icon={Plus}
      label={t('new', 'New Ad Program')}
      disabled={begin.isPending}
      onClick={() => begin.mutate()}
    />
  )
  return (
    <AdsPage action={newProgram}>
      <QueryView
        query={query}
        errorTitle={t('failed', 'The programs could not be loaded')}
        empty={
          <EmptyState
            icon={Rocket}
            title={t('none', 'No ad programs yet')}
            text={t('use', 'Plan ads once, and have them built at several networks')}
            actions={newProgram}
          />
        }
      >
        {(programs) => (
          <DataTable
            label={t('programs', 'Programs')}
            rows={programs}
            columns={columns}
            nameOf={nameOf(t('unnamed', 'New program'))}
            listRow={(program) => ({
              href: addressOf(program),
              title: nameOf(t('unnamed', 'New program'))(program),
              detail: networksOf(program),
              badge: <ProgramBadge program={program} />,
            })}
          />
        )}
      </QueryView>
    </AdsPage>
  )
}

// Starts the query before the screen is drawn. It has to build the same query as the screen does,
// or the screen would not find the result in the cache.
ProgramsScreen.readFirst = ((queryClient, workspaceId) => {
  void queryClient.prefetchQuery(programsQuery(workspaceId))
}) satisfies Screen['readFirst']

/**
 * Takes the fallback first, so the translated text is given once and the result can serve as a
 * callback for rows and sorting. An empty name moves on to the product.
 */
const nameOf = (unnamed: string) => (program: ListedProgram) => program.name || program.specs[0]?.product || unnamed

/**
 * Sorting needs a number, so a budget stored as the text 25 becomes 25, and a program without a
 * spec counts as 0.
 */
const budgetOf = ({ specs }: ListedProgram) => Number(specs[0]?.budget ?? 0)

/**
 * Skipped networks are not named in the list.
 */
const usedOf = ({ platforms }: ListedProgram) => inOrder(platforms).filter(({ status }) => status !== 'skipped')
const networksOf = (program: ListedProgram) =>
  usedOf(program)
    .map(({ platform }) => adPlatformNames[adPlatformOf(platform)])
    .join(comma())

/** Whoever may write goes on where nothing was built yet. */
function useAddressOf() {
  const { isAdEditor } = useAdPermissions()
  return (program: ListedProgram) => {
    // Nothing was built if each network is either planned or skipped. This also holds for a
    // program without any networks, since `every` is true for an empty list. One network in
    // another state is enough to make the link lead to the status page.
    const isNew = program.platforms.every((one) => isPlanned(one) || one.status === 'skipped')
    // Leaving the step out leads to the status page, which is where readers go in either case.
    return programAddress(program.id, isNew && isAdEditor ? 'brand' : undefined)
  }
}

/** Where one network runs while another one rests, the list says that ads run. */
function statusOf({ platforms }: ListedProgram): ProgramStatus {
  const status = rollupProgramStatus(platforms)
  // Only a draft result is overruled. If the rollup says draft although one of three networks is
  // live, the list says live, whereas the program's own page leaves its badge out as soon as there
  // are campaigns.
  return status === 'draft' && platforms.some((one) => one.status === 'live') ? 'live' : status
}

/**
 * Used by the table and the compact rows, so both show the corrected status that the column also
 * sorts by.
 */
function ProgramBadge({ program }: { program: ListedProgram }) {
  const { t } = useTranslation('adPrograms')
  const status = statusOf(program)
  const { label, tone } = programStates[status]
  return <StatusBadge status={status} label={t(label.key, label.english)} variant={tone} />
}

/**
 * A hook because the labels and links depend on the language and on the rights of the reader.
 */
function useColumns(): TableColumn<ListedProgram>[] {
  const { t } = useTranslation('adPrograms')
  const addressOf = useAddressOf()
  const named = nameOf(t('unnamed', 'New program'))
  return [
    {
      id: 'name',
      label: t('name', 'Name'),
      width: 220,
      grow: 2,
      sortBy: named,
      cell: (program) => (
        <span className="font-medium">
          <RecordLink name={named(program)} href={addressOf(program)} hasMark={false} />
        </span>
      ),
    },
    {
      id: 'status',
      label: t('statusLabel', 'Status'),
      width: 160,
      stays: true,
      sortBy: statusOf,
      cell: (program) => <ProgramBadge program={program} />,
    },
    { id: 'networks', label: t('networks', 'Networks'), width: 220, grow: 1, cell: networksOf },
    {
      id: 'budget',
      label: t('budget.budget', 'Budget'),
      width: 110,
      isEnd: true,
      sortBy: budgetOf,
      // A budget of 0, which also stands for a missing spec, leaves the cell empty. Whole amounts
      // such as 50 are shown without decimals, while 49.5 keeps the formatter's own setting
      // because the spread then adds nothing.
      cell: (program) => {
        const budget = budgetOf(program)
        const currency = program.specs[0]?.currency
        return (
          budget > 0 && (
            <span className="tnum">
              {formatAdMoney(budget, { currency, ...(budget % 1 === 0 && { decimals: 0 }) })}
            </span>
          )
        )
      },
    },
    {
      id: 'start',
      label: t('budget.from', 'From'),
      width: 118,
      // A program without a start sorts as an empty text, and its cell stays blank.
      sortBy: ({ specs }) => specs[0]?.start ?? '',
      cell: ({ specs: [spec] }) => spec?.start && <Day value={spec.start} />,
    },
  ]
}
