import { History, Lightbulb, RefreshCw, SquareCheck } from 'lucide-react'
import { useState } from 'react'
import { useCrmRights } from '~/shared/customers/useCrmRights'
import { useVipCompanies } from '~/modules/growth/services/vipAccounts'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Translate } from '~/packages/core/translations'
import { DataTable, type TableColumn, type TableSelection } from '~/shared/ui/DataTable'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { Moment } from '~/shared/ui/Moment'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Button } from '~/shared/ui/Button'
import { RecordLink } from '~/shared/ui/RecordLink'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { Tag } from '~/shared/ui/Tag'
import { CustomerActions } from './CustomerActions'
import { addressOf, nameOf } from './customerOfState'
import { riskLevelOf, riskLevels } from './health'
import type { CustomerState } from './healthData'
import { useCustomerHealth, useHealthWords } from './useCustomerHealth'

/** The group in which a risk lies; nothing where nobody knows it. */
export function churnRiskBadge(risk: number | null | undefined, t: Translate) {
  if (risk === null || risk === undefined) return null
  const level = riskLevelOf(risk)
  const { label, tone } = riskLevels[level]
  return <StatusBadge status={level} label={t(label.key, label.english)} variant={tone} />
}

type Props = { rows: CustomerState[]; selection?: TableSelection }

/** Customers with their risk and the reasons, and what can be done for each. */
export function HealthTable({ rows, selection }: Props) {
  const { t } = useTranslation('health')
  const { canEdit } = useCrmRights()
  const { analyse, recommend } = useCustomerHealth()
  const { vipCompanyIds } = useVipCompanies()
  const words = useHealthWords()
  const [shown, setShown] = useState<CustomerState>()
  const reasons = ({ key_signals }: CustomerState) => key_signals.map(words.signal).join(' · ')
  /** On phones, where no boxes show until somebody is chosen. */
  const chooseEntry = ({ id }: CustomerState): MenuEntry[] => [
    selection &&
      !selection.ids.has(id) && {
        label: t('select', 'Select'),
        icon: SquareCheck,
        onSelect: () => selection.onChange(new Set([...selection.ids, id])),
      },
  ]
  const menuOf = (state: CustomerState): MenuEntry[] => [
    canEdit && {
      label: t('recommendNext', 'Recommend next step'),
      icon: Lightbulb,
      onSelect: () => void recommend(state.id),
    },
    canEdit && {
      label: t('analyseAgain', 'Analyze again'),
      icon: RefreshCw,
      onSelect: () => void analyse({ contact_id: state.contact_id, company_id: state.company_id }),
    },
    { label: t('earlierSteps', 'Earlier next steps'), icon: History, onSelect: () => setShown(state) },
  ]
  const columns: TableColumn<CustomerState>[] = [
    {
      id: 'name',
      label: t('customer', 'Customer'),
      width: 200,
      grow: 1,
      cell: (state) => (
        <span className="flex min-w-0 items-center gap-2 font-medium">
          <RecordLink name={nameOf(state)} href={addressOf(state) ?? ''} />
          {state.company && vipCompanyIds.has(state.company.id) && <Tag color="purple">{t('vip', 'VIP')}</Tag>}
        </span>
      ),
    },
    { id: 'risk', label: t('risk', 'Risk'), width: 112, cell: ({ churn_risk }) => churnRiskBadge(churn_risk, t) },
    { id: 'reasons', label: t('reasons', 'Reasons'), width: 240, grow: 3, cell: (state) => reasons(state) || null },
    { id: 'at', label: t('analysed', 'Analyzed'), width: 110, cell: ({ updated_at }) => <Moment value={updated_at} /> },
    ...(canEdit
      ? [
          {
            id: 'next',
            label: t('next', 'Next step'),
            width: 112,
            cell: ({ id }: CustomerState) => (
              <Button variant="link" size="sm" onClick={() => recommend(id)} loading={false}>
                {t('recommend', 'Recommend')}
              </Button>
            ),
          },
        ]
      : []),
  ]
  return (
    <>
      <DataTable
        label={t('nav:health', 'Customer Health')}
        rows={rows}
        columns={columns}
        nameOf={nameOf}
        selection={selection}
        menuOf={menuOf}
        listRow={(state) => ({
          title: nameOf(state),
          detail: reasons(state),
          badge: churnRiskBadge(state.churn_risk, t),
          href: addressOf(state),
          menu: <MoreMenu name={nameOf(state)} entries={[...chooseEntry(state), ...menuOf(state)]} />,
        })}
      />
      {shown && <CustomerActions name={nameOf(shown)} stateId={shown.id} onClose={() => setShown(undefined)} />}
    </>
  )
}
