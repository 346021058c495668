import { comma } from '~/packages/core/languages/comma'
import { useQuery } from '@tanstack/react-query'
import { PieChart, Plus } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { TextLink } from '~/shared/ui/TextLink'
import { classes as join } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { QueryView } from '~/shared/ui/QueryView'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import { OverstatedHolders } from './certificates/OverstatedHolders'
import { ClassBars } from './ClassBars'
import { holderList, importHref } from './equity'
import { largestHoldersQuery } from './equityData'
import { EquityPage } from './EquityPage'
import { IssueGrantDialog } from './IssueGrantDialog'
import { OwnershipBar } from './OwnershipBar'
import { OwnershipDonut } from './OwnershipDonut'
import { ShareClassDialog } from './ShareClassDialog'
import { mostSlices, ownershipSlices, percentOf, type Slice } from './shares'
import { TransactionDialog } from './TransactionDialog'
import { useEquityRights, useRegister, useShareFormat } from './useEquity'

const colors = [1, 2, 3, 4, 5, 6].map((number) => `hsl(var(--chart-${number}))`)
const poolColor = 'hsl(var(--chart-8) / 0.55)'

type Opened = 'class' | 'shares' | 'grant'

/** Who owns the company, at a glance. */
export function EquityScreen() {
  const { t } = useTranslation('equity')
  const navigate = useNavigate()
  const { canEdit } = useEquityRights()
  const { entityId, classes, totals } = useRegister()
  const holders = useQuery(largestHoldersQuery(entityId, mostSlices))
  const [opened, setOpened] = useState<Opened>()
  const close = () => setOpened(undefined)
  const hasClasses = Boolean(classes.data?.length)
  const hasShares = (totals?.diluted ?? 0) > 0
  const next: { id: Opened; label: string } = !hasClasses
    ? { id: 'class', label: t('class.add', 'Add share class') }
    : totals?.issued
      ? { id: 'grant', label: t('grant.new', 'New grant') }
      : { id: 'shares', label: t('ledger.issue', 'Issue shares') }
  const button = canEdit && classes.data && (
    <HeaderButton icon={Plus} label={next.label} onClick={() => setOpened(next.id)} />
  )
  return (
    <EquityPage actions={hasShares && button}>
      <QueryView query={classes} errorTitle={t('failed', 'The register could not be loaded')}>
        {(list) =>
          hasShares ? (
            <div className="grid grid-cols-[minmax(0,1fr)] gap-12 py-8">
              {canEdit && <OverstatedHolders entityId={entityId} />}
              <QueryView query={holders} errorTitle={t('holder.allFailed', 'The holders could not be loaded')}>
                {(largest) => (
                  <Ownership
                    slices={ownershipSlices(
                      largest.map(({ id, name, shares_owned, cap_table_entries }) => ({
                        id,
                        name,
                        shares: shares_owned,
                        classNames: cap_table_entries.map(({ share_class }) => share_class ?? ''),
                      })),
                      totals ?? { issued: 0, diluted: 0 },
                      { others: t('others', 'Other'), pool: t('pool.title', 'Option pool') },
                    )}
                  />
                )}
              </QueryView>
              <ClassBars classes={list} />
            </div>
          ) : (
            <EmptyState
              icon={PieChart}
              title={hasClasses ? t('noShares', 'No shares yet') : t('noClasses', 'No share classes yet')}
              text={
                hasClasses
                  ? t('noSharesText', 'Record who holds the first shares, and see at once who owns how much')
                  : t('noClassesText', 'Begin with the kinds of shares that the company has. Then add who holds them')
              }
              actions={
                <>
                  {canEdit && !hasClasses && (
                    <Button onClick={() => void navigate(importHref)}>
                      {t('move.title', 'Bring the register over')}
                    </Button>
                  )}
                  {button}
                </>
              }
            />
          )
        }
      </QueryView>
      {opened === 'class' && <ShareClassDialog onClose={close} />}
      {opened === 'shares' && <TransactionDialog onClose={close} />}
      {opened === 'grant' && <IssueGrantDialog onClose={close} />}
    </EquityPage>
  )
}

const colorOf = ({ kind }: Slice, index: number) => (kind === 'pool' ? poolColor : (colors[index] ?? poolColor))

function Ownership({ slices }: { slices: Slice[] }) {
  const { t } = useTranslation('equity')
  const { totals } = useRegister()
  const { count, percent } = useShareFormat()
  const isPhone = useIsMobile()
  const [active, setActive] = useState<number>()
  const { issued = 0, diluted = 0 } = totals ?? {}
  const head = 'px-2 py-2 text-end text-xs font-medium text-muted-foreground'
  const cell = 'tnum px-2 py-2.5 text-end'
  return (
    <div className="grid grid-cols-[minmax(0,1fr)] items-center gap-x-14 gap-y-8 lg:grid-cols-[276px_minmax(0,1fr)]">
      <div className="justify-self-center">
        <OwnershipDonut
          size={276}
          slices={slices.map((slice, index) => ({
            name: slice.name,
            value: percentOf(slice.shares, diluted),
            color: colorOf(slice, index),
          }))}
          active={active}
          onActive={setActive}
        />
      </div>
      {isPhone ? (
        <ul aria-label={t('tab.holders', 'Holders')} className="grid grid-cols-[minmax(0,1fr)] gap-5 text-sm">
          {slices.map((slice, index) => (
            <li key={slice.id}>
              <OwnershipBar
                label={slice.name}
                percent={percentOf(slice.shares, diluted)}
                count={slice.shares}
                color={colorOf(slice, index)}
              />
            </li>
          ))}
        </ul>
      ) : (
        <table aria-label={t('tab.holders', 'Holders')} className="w-full text-sm">
          <thead>
            <tr className="border-b">
              <th className={`${head} ps-0 text-start`}>{t('holder.title', 'Holder')}</th>
              <th className={`${head} text-start`}>{t('class.title', 'Class')}</th>
              <th className={head}>{t('shares', 'Shares')}</th>
              <th className={head}>{t('issued', 'Issued')}</th>
              <th className={`${head} pe-0`}>{t('diluted', 'Fully diluted')}</th>
            </tr>
          </thead>
          <tbody>
            {slices.map((slice, index) => (
              <tr
                key={slice.id}
                onPointerEnter={() => setActive(index)}
                onPointerLeave={() => setActive(undefined)}
                className={join(
                  'border-b transition-opacity duration-fast',
                  active !== undefined && active !== index && 'opacity-50',
                )}
              >
                <td className="py-2.5 pe-2 font-medium">
                  <span className="flex items-center gap-2.5">
                    <span className="size-2.5 shrink-0 rounded-xs" style={{ background: colorOf(slice, index) }} />
                    <SliceName slice={slice} />
                  </span>
                </td>
                <td className="px-2 py-2.5 text-muted-foreground">
                  {slice.kind === 'pool' ? t('grantType.option', 'Options') : slice.classNames.join(comma())}
                </td>
                <td className={cell}>{count(slice.shares)}</td>
                <td className={cell}>{slice.kind === 'pool' ? '—' : percent(percentOf(slice.shares, issued))}</td>
                <td className={`${cell} pe-0 font-semibold`}>{percent(percentOf(slice.shares, diluted))}</td>
              </tr>
            ))}
          </tbody>
        </table>
      )}
    </div>
  )
}

function SliceName({ slice: { id, kind, name } }: { slice: Slice }) {
  if (kind === 'pool') return name
  return (
    <TextLink isPlain to={kind === 'others' ? holderList.href : `${holderList.href}/${id}`}>
      {name}
    </TextLink>
  )
}
