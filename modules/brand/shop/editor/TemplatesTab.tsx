import { comma } from '~/packages/core/languages/comma'
import { useMutation, useQuery } from '@tanstack/react-query'
import { LayoutTemplate, LockKeyhole, Trash2 } from 'lucide-react'
import { useState } from 'react'
import type { SalesPortal } from '~/modules/brand/services/portals/salesPortals'
import {
  orderRows,
  templateProductsQuery,
  useShopChange,
  useShopRights,
  type TemplateProduct,
} from '~/modules/brand/shop/shopData'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { allowedProviders } from '~/packages/core/storefront/printProviders'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { readyWords } from '~/packages/core/templates/readyWords'
import { backendClient } from '~/packages/db/backendClient'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { deleteRow } from '~/shared/records/changeRow'
import { EmptyState } from '~/shared/ui/EmptyState'
import { writeMoney } from '~/shared/ui/money'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { QueryView } from '~/shared/ui/QueryView'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import { Tag } from '~/shared/ui/Tag'
import { PrintOrders } from './PrintOrders'
import { SortableRows } from '~/shared/ui/SortableRows'
import { editTemplateProduct, pickTemplateForProduct, type TemplateOffer } from './templateOffer'

const TemplateOfferDialog = nextPart(() => import('./TemplateOfferDialog').then((file) => file.TemplateOfferDialog))

async function findTemplates(p_workspace_id: string, p_search: string, signal: AbortSignal) {
  const wish = { p_workspace_id, p_search, p_limit: 12 }
  const { data } = await backendClient.rpc('browse_templates', wish).abortSignal(signal).throwOnError()
  const say = await readyWords()
  return data
    .filter(({ status }) => status !== 'draft')
    .map(({ id, title_en, name, thumbnail_url, scope }) => ({
      value: id,
      label: scope === 'tenant' ? title_en || name : say(title_en || name),
      face: { url: thumbnail_url, shape: 'square' as const },
    }))
}

const nameOf = ({ custom_name, template, template_name }: TemplateProduct) =>
  custom_name || template?.title_en || template?.name || template_name

/** Templates that customers have printed, and the orders for them. */
export function TemplatesTab({ shop }: { shop: SalesPortal }) {
  const { t, i18n } = useTranslation('salesPortal')
  const { canEdit } = useShopRights()
  const workspaceId = useWorkspaceId()
  const [opened, setOpened] = useState<TemplateOffer>()
  const query = useQuery(templateProductsQuery(shop.id))
  const pick = useMutation({
    mutationFn: (id: string) => pickTemplateForProduct(id, shop),
    onSuccess: setOpened,
  })
  const order = useShopChange(
    (ids: string[]) => orderRows('sales_portal_template_products', ids),
    t('notOrdered', 'The order could not be changed'),
  )
  const remove = useShopChange(
    (id: string) => deleteRow('sales_portal_template_products', id),
    t('templates.notRemoved', 'The template could not be removed'),
  )
  const add = t('templates.add', 'Add a template')
  return (
    <>
      {canEdit && (
        <div className="mb-4 w-64">
          <RecordPicker
            hideLabel
            label={add}
            placeholder={add}
            find={(text, signal) => findTemplates(workspaceId, text, signal)}
            value={null}
            onChange={(picked) => picked && pick.mutate(picked.value)}
          />
        </div>
      )}
      <QueryView
        query={query}
        errorTitle={t('templates.failed', 'The templates could not be loaded')}
        empty={
          <EmptyState
            icon={LayoutTemplate}
            title={t('templates.none', 'No templates yet')}
            text={t('templates.noneText', 'Customers fill them in with their own words, and have them printed')}
          />
        }
      >
        {(offers) => (
          <SortableRows
            label={t('tabs.templates', 'Templates')}
            rows={offers}
            nameOf={nameOf}
            onOrder={canEdit ? (ids) => order.mutateAsync(ids) : undefined}
          >
            {(offer) => (
              <>
                <span className="flex size-10 shrink-0 items-center justify-center overflow-hidden rounded-sm bg-muted text-subtle-foreground">
                  {offer.template?.thumbnail_url ? (
                    <img
                      src={resolveMediaSrc(offer.template.thumbnail_url)}
                      alt=""
                      loading="lazy"
                      className="size-full object-contain"
                    />
                  ) : (
                    <LayoutTemplate size={18} aria-hidden />
                  )}
                </span>
                <div className="min-w-0 flex-1">
                  <button
                    type="button"
                    onClick={() => setOpened(editTemplateProduct(offer))}
                    className="ring-inset-focus block max-w-full truncate font-medium after:absolute after:inset-0"
                  >
                    {nameOf(offer)}
                  </button>
                  <span className="tnum block truncate text-xs text-muted-foreground">
                    {[
                      offer.fixed_price === null
                        ? t('templates.onRequest', 'Price on request')
                        : t('templates.each', '{{price}} per copy', {
                            price: writeMoney(offer.fixed_price, offer.currency, i18n.language),
                          }),
                      allowedProviders(offer.allowed_providers)
                        .map(({ name }) => name)
                        .join(comma()),
                    ].join(' · ')}
                  </span>
                </div>
                {!offer.is_editable && (
                  <Tag>
                    <LockKeyhole size={11} aria-hidden className="me-1 inline" />
                    {t('templates.locked', 'Not to be filled in')}
                  </Tag>
                )}
                {canEdit && (
                  <span className="relative">
                    <MoreMenu
                      name={nameOf(offer)}
                      entries={[
                        {
                          label: t('products.remove', 'Remove from the shop'),
                          icon: Trash2,
                          danger: true,
                          onSelect: () => remove.mutate(offer.id),
                        },
                      ]}
                    />
                  </span>
                )}
              </>
            )}
          </SortableRows>
        )}
      </QueryView>
      <PrintOrders portalId={shop.id} />
      {opened && (
        <TemplateOfferDialog
          shop={shop}
          offer={opened}
          others={query.data ?? []}
          onClose={() => setOpened(undefined)}
        />
      )}
    </>
  )
}
