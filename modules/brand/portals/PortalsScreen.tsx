import { useQuery } from '@tanstack/react-query'
import { LayoutPanelTop, Plus } from 'lucide-react'
import { useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { Tabs } from '~/shared/ui/Tabs'
import { portalPath } from '~/modules/brand/services/portals/portalAddresses'
import { salesPortalsQuery } from '~/modules/brand/services/portals/salesPortals'
import {
  listedTypes,
  portalStateOf,
  portalTypeLabel,
  salesPortalToListEntry,
  usePortalRoutes,
  type PortalListEntry,
} from './portals'
import { portalsQuery, type ListedPortal } from './portalsData'
import { PortalTable } from './PortalTable'

const portalToListEntry = (portal: ListedPortal): PortalListEntry => ({
  ...portal,
  state: portalStateOf(portal),
  source: 'portal',
  portalUrl: portalPath(portal.slug ?? ''),
})

const NewPortalDialog = nextPart(() => import('./NewPortalDialog').then((file) => file.NewPortalDialog))

/** The portals of the workspace, all or of one kind. */
export function PortalsScreen() {
  const { t } = useTranslation('portals')
  const navigate = useNavigate()
  const { canAccess } = useModuleAccess()
  const canEditPortals = canAccess('assets', 'contribute')
  const canEditShops = canEditPortals || canAccess('sales', 'contribute')
  const { type: typeOfAddress, basePath } = usePortalRoutes()
  const [chosen, setChosen] = useState('all')
  const isNewShop = useLocation().pathname.endsWith('/sales/new')
  const [isNew, setNew] = useState(isNewShop)
  const type = typeOfAddress ?? chosen
  const workspaceId = useWorkspaceId()
  const portals = useQuery(portalsQuery(workspaceId))
  const shops = useQuery(salesPortalsQuery(workspaceId))
  const all = [
    ...(portals.data ?? []).map(portalToListEntry),
    ...(shops.data ?? []).map(salesPortalToListEntry),
  ].toSorted((one, other) => other.updated_at.localeCompare(one.updated_at))
  const countOf = (wanted: string) => all.filter(({ portal_type }) => portal_type === wanted).length
  const isInBrand = basePath.startsWith('/brand/')
  const choose = (next: string) =>
    isInBrand ? void navigate(`/brand/portals/${next === 'all' ? 'list' : next}`) : setChosen(next)
  const shown = all.filter(({ portal_type }) => type === 'all' || portal_type === type)
  const add = canEditShops && (
    <Button variant="primary" icon={Plus} onClick={() => setNew(true)}>
      {t('portal.new', 'New Portal')}
    </Button>
  )
  return (
    <Page title={t('nav:portals', 'Portals')} ground="sheet" scrolls={false} actions={add}>
      {all.length > 0 && (
        <Tabs
          label={t('portal.type', 'Kind')}
          isPageWide
          tabs={[
            { value: 'all', label: t('portal.all', 'All'), count: all.length },
            ...listedTypes.map((value) => ({ value, label: portalTypeLabel(value, t).label, count: countOf(value) })),
          ]}
          value={type}
          onChange={choose}
        />
      )}
      <QueryView query={portals} errorTitle={t('portal.listFailed', 'The portals could not be loaded')}>
        {() => (
          <QueryView query={shops} errorTitle={t('portal.shopsFailed', 'The shops could not be loaded')}>
            {() =>
              shown.length > 0 ? (
                <PortalTable
                  portals={shown}
                  canEdit={({ source }) => (source === 'sales' ? canEditShops : canEditPortals)}
                />
              ) : all.length > 0 ? (
                <EmptyState
                  icon={LayoutPanelTop}
                  title={t('portal.noneOfKind', 'No portals of this kind')}
                  actions={<Button onClick={() => choose('all')}>{t('portal.showAll', 'Show all')}</Button>}
                />
              ) : (
                <EmptyState
                  icon={LayoutPanelTop}
                  title={t('portal.none', 'No portals yet')}
                  text={t('portal.noneText', 'Put logos, photos and documents on a page for partners and the press')}
                  actions={add}
                />
              )
            }
          </QueryView>
        )}
      </QueryView>
      {isNew && (
        <NewPortalDialog
          type={canEditPortals ? listedTypes.find((one) => one === type) : 'sales'}
          types={canEditPortals ? listedTypes : ['sales']}
          onClose={() => {
            setNew(false)
            if (isNewShop) void navigate('/brand/portals/sales', { replace: true })
          }}
        />
      )}
    </Page>
  )
}
