import { useQuery } from '@tanstack/react-query'
import { Layers, Plus } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { QueryView } from '~/shared/ui/QueryView'
import { ClassBars } from './ClassBars'
import { classList, isPool } from './equity'
import { plansQuery, type ClassTotals, type EquityPlan } from './equityData'
import { EquityPage } from './EquityPage'
import { PoolDialog } from './PoolDialog'
import { PoolSheet } from './PoolSheet'
import { RegisterTable } from './RegisterTable'
import { ShareAmount } from './ShareAmount'
import { ShareClassDialog } from './ShareClassDialog'
import { useEquityRights, useRegister, useShareFormat } from './useEquity'

/** The kinds of shares that a company has, and what is set aside of them. */
export function ShareClassesScreen() {
  const { t } = useTranslation('equity')
  const { canEdit } = useEquityRights()
  const { classes } = useRegister()
  const [isAdding, setAdding] = useState(false)
  const add = canEdit && (
    <HeaderButton icon={Plus} label={t('class.add', 'Add share class')} onClick={() => setAdding(true)} />
  )
  return (
    <EquityPage actions={add}>
      <QueryView
        query={classes}
        errorTitle={t('class.allFailed', 'The share classes could not be loaded')}
        empty={
          <EmptyState
            icon={Layers}
            title={t('noClasses', 'No share classes yet')}
            text={t('noClassesText', 'Begin with the kinds of shares that the company has. Then add who holds them')}
            actions={add}
          />
        }
      >
        {(list) => (
          <div className="grid grid-cols-[minmax(0,1fr)] gap-12 py-8">
            <ClassBars classes={list} />
            <Pools />
          </div>
        )}
      </QueryView>
      {isAdding && <ShareClassDialog onClose={() => setAdding(false)} />}
    </EquityPage>
  )
}

/** What is set aside for the team: a part of a class, or a class that only serves for it. */
const poolsOf = (plans: EquityPlan[], classes: ClassTotals[]) => [
  ...classes.filter(isPool).map(({ id, class_name, price_per_share, authorized, grantable }) => ({
    id,
    name: class_name,
    classId: null,
    price: price_per_share,
    size: authorized,
    left: grantable,
  })),
  ...plans.map(({ id, name, share_class_id, exercise_price, total_shares_reserved, shares_granted }) => ({
    id,
    name,
    classId: share_class_id,
    price: exercise_price,
    size: total_shares_reserved,
    left: total_shares_reserved - shares_granted,
  })),
]

function Pools() {
  const { t } = useTranslation('equity')
  const navigate = useNavigate()
  const { canEdit } = useEquityRights()
  const { entityId, classes } = useRegister()
  const { count } = useShareFormat()
  const plans = useQuery(plansQuery(entityId))
  const [isAdding, setAdding] = useState(false)
  const [openId, setOpenId] = useState<string>()
  const opened = plans.data?.find(({ id }) => id === openId)
  const classOf = (id: string | null) => classes.data?.find((one) => one.id === id)?.class_name
  const hasRoom = classes.data?.some((one) => !isPool(one))
  return (
    <QueryView query={plans} errorTitle={t('pool.allFailed', 'The option pools could not be loaded')}>
      {(pools) => (
        <>
          <RegisterTable
            title={t('pool.list', 'Option pools')}
            add={canEdit && hasRoom ? { label: t('pool.add', 'Add pool'), onClick: () => setAdding(true) } : undefined}
            rows={poolsOf(pools, classes.data ?? [])}
            nameOf={({ name }) => name}
            onOpen={({ id }) =>
              pools.some((plan) => plan.id === id) ? setOpenId(id) : void navigate(`${classList.href}/${id}`)
            }
            empty={t('pool.none', 'Set shares aside for the people who work for the company')}
            columns={[
              { id: 'name', label: t('name', 'Name'), cell: ({ name }) => name },
              { id: 'class', label: t('class.title', 'Class'), cell: ({ classId }) => classOf(classId) ?? '—' },
              {
                id: 'price',
                label: t('exercisePrice', 'Exercise price'),
                isEnd: true,
                cell: ({ price }) => <ShareAmount isPrice amount={price} />,
              },
              {
                id: 'size',
                label: t('pool.size', 'Shares in the pool'),
                isEnd: true,
                cell: ({ size }) => count(size),
              },
              {
                id: 'granted',
                label: t('pool.granted', 'Granted'),
                isEnd: true,
                cell: ({ size, left }) => count(size - left),
              },
              {
                id: 'left',
                label: t('pool.left', 'Left'),
                isEnd: true,
                stays: true,
                cell: ({ left }) => <b className="font-semibold">{count(left)}</b>,
              },
            ]}
          />
          {isAdding && <PoolDialog onClose={() => setAdding(false)} />}
          {opened && <PoolSheet plan={opened} onClose={() => setOpenId(undefined)} />}
        </>
      )}
    </QueryView>
  )
}
