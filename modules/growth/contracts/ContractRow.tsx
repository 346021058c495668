import { ChevronRight, RefreshCw } from 'lucide-react'
import { useId } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StateBadge } from '~/shared/records/states'
import { writeDay } from '~/shared/ui/days'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { writeMoney } from '~/shared/ui/money'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { ContractChangeBadge } from './ContractChangeBadge'
import { ContractContent } from './ContractContent'
import { paymentStatuses, valueChange, type Contract, type PaymentStatus } from './contracts'
import type { ListedContract } from './contractsData'

type Props = {
  contract: ListedContract
  /** The one that it renews, and the one by which it is renewed. */
  previous?: ListedContract
  renewal?: ListedContract
  isOpen: boolean
  onToggle: () => void
  onEdit?: (contract: Contract) => void
  menu?: MenuEntry[]
}

/** A contract in the list of its company; what it says stands below once it is open. */
export function ContractRow({ contract, previous, renewal, isOpen, onToggle, onEdit, menu }: Props) {
  const { t, i18n } = useTranslation('contracts')
  const contentId = useId()
  const { contract_name, contract_start, contract_end, annual_value, currency, payment_status } = contract
  const change = valueChange(contract, previous)
  const days = [contract_start, contract_end].map((day) => (day ? writeDay(day, i18n.language) : '…')).join(' – ')
  const renews = [
    previous && t('renews', 'Renews {{name}}', { name: previous.contract_name }),
    renewal && t('renewedBy', 'Renewed by {{name}}', { name: renewal.contract_name }),
  ].filter(Boolean)
  return (
    <li>
      <div className="relative flex min-h-16 items-center gap-3 border-b px-4 py-2.5 text-sm hover:bg-hover md:px-6">
        <ChevronRight
          size={16}
          aria-hidden
          className={`shrink-0 text-subtle-foreground transition-transform duration-base max-md:hidden ${isOpen ? 'fold-open' : ''}`}
        />
        <span className="min-w-0 flex-1">
          <span className="flex flex-wrap items-center gap-x-2 gap-y-1">
            <button
              type="button"
              aria-expanded={isOpen}
              aria-controls={contentId}
              onClick={onToggle}
              className="min-w-0 rounded-xs text-start font-medium wrap-anywhere after:absolute after:inset-0"
            >
              {contract_name}
            </button>
            <StateBadge
              states={paymentStatuses}
              state={payment_status in paymentStatuses ? (payment_status as PaymentStatus) : undefined}
              stored={payment_status}
            />
          </span>
          <span className="mt-0.5 flex flex-wrap gap-x-2 text-xs text-muted-foreground">
            <span className="tnum">{contract_start || contract_end ? days : t('undated', 'No dates')}</span>
            {renews.length > 0 && (
              <span className="flex gap-1">
                <RefreshCw size={12} className="mt-0.5 shrink-0" aria-hidden />
                <span>{renews.join(' · ')}</span>
              </span>
            )}
          </span>
        </span>
        <span className="flex flex-col items-end gap-0.5">
          <span className="tnum font-semibold">
            {annual_value === null ? '—' : writeMoney(annual_value, currency, i18n.language)}
          </span>
          {change && <ContractChangeBadge change={change} />}
        </span>
        {menu && (
          <span className="relative">
            <MoreMenu name={contract_name} entries={menu} />
          </span>
        )}
      </div>
      <div id={contentId}>{isOpen && <ContractContent id={contract.id} onEdit={onEdit} />}</div>
    </li>
  )
}
