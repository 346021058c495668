import { useQuery } from '@tanstack/react-query'
import {
  CircleCheck,
  CircleDot,
  ExternalLink,
  LayoutPanelTop,
  Link as LinkIcon,
  PencilLine,
  Plus,
  Trash2,
} from 'lucide-react'
import { useState } from 'react'
import { Link, useLocation, useNavigate } from 'react-router'
import { nextPart } from '~/packages/core/boot/promptPart'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { text } from '~/packages/core/text'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { States } from '~/shared/records/states'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { StatusBadge } from '~/shared/ui/StatusBadge'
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
  type PortalState,
} from './portals'
import { portalsQuery, usePortalChanges, type ListedPortal } from './portalsData'

const portalToListEntry = (portal: ListedPortal): PortalListEntry => ({
  ...portal,
  state: portalStateOf(portal),
  source: 'portal',
  portalUrl: portalPath(portal.slug ?? ''),
})

const NewPortalDialog = nextPart(() => import('./NewPortalDialog').then((file) => file.NewPortalDialog))

const portalStates: States<PortalState> = {
  draft: { label: text('portals:state.draft', 'Draft'), icon: PencilLine, tone: 'neutral' },
  published: { label: text('portals:state.published', 'Published'), icon: CircleCheck, tone: 'green' },
  changed: { label: text('portals:state.changed', 'Unpublished changes'), icon: CircleDot, tone: 'amber' },
}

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
      <div className="scroll-region">
        <QueryView query={portals} errorTitle={t('portal.listFailed', 'The portals could not be loaded')}>
          {() => (
            <QueryView query={shops} errorTitle={t('portal.shopsFailed', 'The shops could not be loaded')}>
              {() =>
                shown.length > 0 ? (
                  <ul aria-label={t('nav:portals', 'Portals')} className="divide-y border-b">
                    {shown.map((portal) => (
                      <PortalRow
                        key={portal.id}
                        portal={portal}
                        canEdit={portal.source === 'sales' ? canEditShops : canEditPortals}
                      />
                    ))}
                  </ul>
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
      </div>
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

function PortalRow({ portal, canEdit }: { portal: PortalListEntry; canEdit: boolean }) {
  const { t } = useTranslation('portals')
  const { portalEditorPath, salesPortalEditorPath } = usePortalRoutes()
  const { deletePortal, deleteShop } = usePortalChanges()
  const { id, name, slug, portal_type, audience_mode, updated_at, state, portalUrl } = portal
  const isShop = portal.source === 'sales'
  const { icon: Icon, label: type } = portalTypeLabel(portal_type, t)
  const { label, tone } = portalStates[state]
  const isOnline = state !== 'draft' && slug !== null
  const copy = async () => {
    if (await copyTextToClipboard(location.origin + portalUrl)) {
      showToast({ title: t('portal.copiedLink', 'Link copied') })
    }
  }
  const remove = async () => {
    const isSure = await askToConfirm({
      title: t('portal.deleteTitle', 'Delete {{name}}?', { name }),
      text: isShop
        ? t('portal.deleteShopText', 'Customers can no longer open it. Products and orders stay.')
        : t('portal.deleteText', 'Its page closes, and its statistics are gone. The files stay in the library.'),
      action: t('common:delete', 'Delete'),
    })
    if (isSure) (isShop ? deleteShop : deletePortal).mutate(id)
  }
  return (
    <li className="relative flex items-center gap-4 py-3 ps-4 pe-3 text-sm hover:bg-hover md:ps-6 md:pe-5">
      <Icon size={18} aria-hidden className="shrink-0 text-muted-foreground" />
      <div className="min-w-0 flex-1">
        <Link
          to={isShop ? salesPortalEditorPath(id) : portalEditorPath(id)}
          className="ring-inset-focus block truncate font-medium after:absolute after:inset-0"
        >
          {name}
        </Link>
        <p className="mt-0.5 truncate text-xs text-muted-foreground">
          {type}
          {audience_mode === 'private' &&
            ` · ${isShop ? t('portal.closedShop', 'Not for everybody') : t('portal.private', 'Only invited people')}`}
        </p>
      </div>
      <span className="w-36 text-end text-muted-foreground max-md:hidden">
        <Moment value={updated_at} />
      </span>
      <span className="flex justify-end md:w-44">
        <StatusBadge status={state} label={t(label.key, label.english)} variant={tone} />
      </span>
      <span className="relative">
        <MoreMenu
          name={name}
          entries={[
            isOnline && { label: t('i18n.openPortal', 'Open portal'), icon: ExternalLink, href: portalUrl },
            isOnline &&
              (isShop || audience_mode !== 'private') && {
                label: t('portal.copyLink', 'Copy link'),
                icon: LinkIcon,
                onSelect: () => void copy(),
              },
            canEdit && {
              label: t('common:delete', 'Delete'),
              icon: Trash2,
              danger: true,
              onSelect: () => void remove(),
            },
          ]}
        />
      </span>
    </li>
  )
}
