import { Plus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { showToast } from '~/shared/ui/showToast'

type Props = {
  /** What the page lists. */
  tab: 'deals' | 'proposals' | 'invoices' | 'orders' | 'products'
  onCreate: () => void
}

/** The one button of each page on which something is sold. Deals always have theirs, and it says who may make one. */
export function SellHubCreateAction({ tab, onCreate }: Props) {
  const { t } = useTranslation('sales')
  const { canAccess } = useModuleAccess()
  const sells = canAccess('sales', 'contribute') || (tab === 'invoices' && canAccess('finance', 'contribute'))
  if (tab !== 'deals' && !sells) return null
  const label = {
    deals: t('sell.newDeal', 'New Deal'),
    proposals: t('sell.newProposal', 'New Proposal'),
    invoices: t('sell.newInvoice', 'New Invoice'),
    orders: t('sell.newOrder', 'New Order'),
    products: t('sell.addProduct', 'Add Product'),
  }[tab]
  const create = () => {
    if (tab !== 'deals' || canAccess('crm', 'contribute')) return onCreate()
    showToast({
      kind: 'info',
      title: t('sell.noDeals', 'You can see deals, but not make them'),
      text: t('sell.askForDeals', 'An administrator can let you change customers'),
    })
  }
  return <HeaderButton icon={Plus} label={label} onClick={create} />
}
