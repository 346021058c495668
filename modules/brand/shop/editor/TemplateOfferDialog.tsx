import { useState } from 'react'
import type { SalesPortal } from '~/modules/brand/services/portals/salesPortals'
import { nextOrder, useShopChange, type TemplateProduct } from '~/modules/brand/shop/shopData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { allowedProviders, printProviders } from '~/packages/core/storefront/printProviders'
import { backendClient } from '~/packages/db/backendClient'
import { reasonOf } from '~/shared/notices/reasonOf'
import { changeRow } from '~/shared/records/changeRow'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { ErrorState } from '~/shared/ui/ErrorState'
import { MoneyField } from '~/shared/ui/MoneyField'
import { Problem } from '~/shared/ui/Problem'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { templateColumns, type TemplateOffer } from './templateOffer'

type Props = { shop: SalesPortal; offer: TemplateOffer; others: TemplateProduct[]; onClose: () => void }

/** How a template is offered for printing: its price, and who prints it. */
export function TemplateOfferDialog({ shop, offer, others, onClose }: Props) {
  const { t } = useTranslation('salesPortal')
  const [form, setForm] = useState(offer)
  const [id] = useState(() => offer.existingId ?? crypto.randomUUID())
  const [isTried, setTried] = useState(false)
  const change = (next: Partial<TemplateOffer>) => setForm((before) => ({ ...before, ...next }))
  const { allowAllProviders, allowedProviders: chosen } = form
  const noPrinter = !allowAllProviders && chosen.length === 0
  const failed = t('salesPortal.tabs.products.failedToSaveTemplate', 'Failed to save template')
  const save = useShopChange(async () => {
    const columns = templateColumns(form)
    if (offer.existingId) return changeRow('sales_portal_template_products', offer.existingId, columns)
    const place = { id, portal_id: shop.id, workspace_id: shop.workspace_id, display_order: nextOrder(others) }
    return backendClient
      .from('sales_portal_template_products')
      .upsert({ ...place, ...columns })
      .throwOnError()
  }, failed)
  const submit = () => {
    setTried(true)
    if (!noPrinter) save.mutate(undefined, { onSuccess: onClose })
  }
  const open = allowedProviders(allowAllProviders ? [] : chosen)
  const wide = 'sm:col-span-2'
  return (
    <Dialog
      title={form.templateName}
      onClose={onClose}
      action={{ label: t('templates.save', 'Save template'), onClick: submit, loading: save.isPending }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        {save.isError && (
          <div className={wide}>
            <ErrorState title={failed} text={reasonOf(save.error)} />
          </div>
        )}
        {!form.isEditable && (
          <p className={`rounded-md bg-muted p-3 text-sm ${wide}`}>
            {t('templates.lockedText', 'This template is locked: customers order it as it is.')}
          </p>
        )}
        <TextField
          label={t('products.otherName', 'Another name')}
          placeholder={form.templateName}
          autoComplete="off"
          value={form.customName}
          onChange={(customName) => change({ customName })}
        />
        <MoneyField
          label={t('templates.price', 'Price per copy')}
          help={t('templates.priceHelp', 'Without one, the price is on request')}
          min={0}
          currency={form.currency}
          value={form.fixedPrice}
          onChange={(fixedPrice) => change({ fixedPrice })}
        />
        <div className={wide}>
          <Textarea
            label={t('products.description', 'Description')}
            rows={2}
            maxLength={500}
            value={form.customDescription}
            onChange={(customDescription) => change({ customDescription })}
          />
        </div>
        <fieldset className={`grid justify-items-start gap-2.5 ${wide}`}>
          <legend className="mb-1.5 text-sm font-medium">{t('templates.printers', 'Who may print it')}</legend>
          <Checkbox
            label={t('templates.all', 'All printers')}
            value={allowAllProviders}
            onChange={(next) => change({ allowAllProviders: next })}
          />
          {!allowAllProviders &&
            printProviders.map(({ id: provider, name }) => (
              <Checkbox
                key={provider}
                label={name}
                value={chosen.includes(provider)}
                onChange={(isChosen) =>
                  change({
                    allowedProviders: isChosen ? [...chosen, provider] : chosen.filter((one) => one !== provider),
                  })
                }
              />
            ))}
          {isTried && noPrinter && (
            <Problem size="sm">{t('templates.noPrinter', 'Choose at least one printer')}</Problem>
          )}
        </fieldset>
        <Select
          label={t('templates.usual', 'Usual printer')}
          placeholder={open[0]?.name}
          options={open.map(({ id: value, name }) => ({ value, label: name }))}
          value={form.defaultProvider}
          onChange={(defaultProvider) => change({ defaultProvider })}
        />
        {open.map(
          ({ id: provider, name, product }) =>
            product && (
              <TextField
                key={provider}
                label={t('templates.product', 'Product at {{name}}', { name })}
                help={t('templates.productHelp', 'Its number there. Without one, orders go by email')}
                placeholder={product}
                autoComplete="off"
                maxLength={200}
                value={form.providerProducts[provider] ?? ''}
                onChange={(next) => change({ providerProducts: { ...form.providerProducts, [provider]: next.trim() } })}
              />
            ),
        )}
        <span className="flex items-end pb-2">
          <Checkbox
            label={t('products.first', 'Show it first')}
            value={form.isFeatured}
            onChange={(isFeatured) => change({ isFeatured })}
          />
        </span>
      </div>
    </Dialog>
  )
}
