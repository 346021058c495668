import { useQuery } from '@tanstack/react-query'
import { CircleOff, ExternalLink, Store, Trash2 } from 'lucide-react'
import { Suspense } from 'react'
import { useLocation, useNavigate, useParams, useSearchParams } from 'react-router'
import { shopPath } from '~/modules/brand/services/portals/portalAddresses'
import type { SalesPortal } from '~/modules/brand/services/portals/salesPortals'
import { shopList, shopStates, type ShopState } from '~/modules/brand/shop/shop'
import { salesPortalQuery, useShopChange, useShopRights } from '~/modules/brand/shop/shopData'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { RecordView } from '~/shared/records/RecordView'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
import { Skeleton } from '~/shared/ui/Skeleton'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { Tabs } from '~/shared/ui/Tabs'

const panels = {
  products: lazyWithRetry(() => import('./ProductsTab').then((file) => file.ProductsTab)),
  templates: lazyWithRetry(() => import('./TemplatesTab').then((file) => file.TemplatesTab)),
  documents: lazyWithRetry(() => import('./DocumentsTab').then((file) => file.DocumentsTab)),
  welcome: lazyWithRetry(() => import('./WelcomeTab').then((file) => file.WelcomeTab)),
  access: lazyWithRetry(() => import('./AccessTab').then((file) => file.AccessTab)),
  settings: lazyWithRetry(() => import('./SettingsTab').then((file) => file.SettingsTab)),
}
type Panel = keyof typeof panels
const isPanel = (name: string | null): name is Panel => name !== null && name in panels

/** A shop for customers, as its people set it up. */
export function ShopEditor() {
  const { t } = useTranslation('salesPortal')
  const { id = '' } = useParams()
  const href = useLocation().pathname.startsWith('/customers') ? '/customers/sales/portals' : '/brand/portals/list'
  return (
    <RecordView
      query={useQuery(salesPortalQuery(useWorkspaceId(), id))}
      failed={t('failed', 'This shop could not be loaded')}
      missing={t('missing', 'This shop no longer exists, or you do not have access')}
      list={shopList(href)}
    >
      {(shop) => <ShopPanels key={shop.id} shop={shop} listHref={href} />}
    </RecordView>
  )
}

function ShopPanels({ shop, listHref }: { shop: SalesPortal; listHref: string }) {
  const { t } = useTranslation('salesPortal')
  const navigate = useNavigate()
  const { canEdit } = useShopRights()
  const [address, setAddress] = useSearchParams()
  const wanted = address.get('tab')
  const tab = isPanel(wanted) ? wanted : 'products'
  const { id, name, slug, status } = shop
  const state = shopStates[status as ShopState] ?? shopStates.draft
  const names: Record<Panel, string> = {
    products: t('tabs.products', 'Products'),
    templates: t('tabs.templates', 'Templates'),
    documents: t('tabs.documents', 'Documents'),
    welcome: t('tabs.welcome', 'Welcome'),
    access: t('tabs.access', 'Access'),
    settings: t('tabs.settings', 'Settings'),
  }
  const open = useShopChange(
    (next: ShopState) => changeRow('sales_portals', id, { status: next }),
    t('notChanged', 'The shop could not be changed'),
  )
  const remove = useShopChange(() => deleteRow('sales_portals', id), t('notDeleted', 'The shop could not be deleted'))
  const askToDelete = async () => {
    const isSure = await askToConfirm({
      title: t('deleteTitle', 'Delete {{name}}?', { name }),
      text: t('deleteText', 'Customers can no longer open it. Products and orders stay.'),
      action: t('common:delete', 'Delete'),
    })
    if (isSure) remove.mutate(undefined, { onSuccess: () => void navigate(listHref) })
  }
  const isOpen = status === 'active'
  const Panel = panels[tab]
  return (
    <Page
      title={name}
      ground="sheet"
      path={<BackToList href={listHref} label={t('toPortals', 'Go to the portals')} />}
      beside={<StatusBadge status={status} label={t(state.label.key, state.label.english)} variant={state.tone} />}
      actions={
        <>
          {slug && (
            <Button icon={ExternalLink} onClick={() => void window.open(shopPath(slug), '_blank', 'noopener')}>
              {t('open', 'Open shop')}
            </Button>
          )}
          {canEdit && !isOpen && (
            <Button
              variant="primary"
              icon={Store}
              disabled={!slug}
              loading={open.isPending}
              onClick={() => open.mutate('active')}
            >
              {t('letIn', 'Let customers in')}
            </Button>
          )}
          {canEdit && (
            <MoreMenu
              entries={[
                isOpen && {
                  label: t('close', 'Close the shop'),
                  icon: CircleOff,
                  onSelect: () => open.mutate('archived'),
                },
                { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => void askToDelete() },
              ]}
            />
          )}
        </>
      }
    >
      <Tabs
        label={t('tabs.label', 'Parts of the shop')}
        tabs={Object.entries(names).map(([value, label]) => ({ value: value as Panel, label }))}
        value={tab}
        onChange={(next) => setAddress({ tab: next }, { replace: true })}
      />
      <div className="pt-6">
        <Suspense fallback={<Skeleton rows={8} />}>
          <Panel shop={shop} />
        </Suspense>
      </div>
    </Page>
  )
}
