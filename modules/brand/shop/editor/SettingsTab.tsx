import { comma } from '~/packages/core/languages/comma'
import { useQuery } from '@tanstack/react-query'
import { shopPath, slugOfName } from '~/modules/brand/services/portals/portalAddresses'
import type { SalesPortal } from '~/modules/brand/services/portals/salesPortals'
import { SlugField } from '~/modules/brand/services/portals/SlugField'
import { usePortalSlugAvailability } from '~/modules/brand/services/portals/useSlugAvailability'
import { useShopRights } from '~/modules/brand/shop/shopData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { Checkbox } from '~/shared/ui/Checkbox'
import { currenciesWith } from '~/shared/ui/currencies'
import { FormSection } from '~/shared/ui/FormSection'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { SaveBar } from '~/shared/ui/SaveBar'
import { Select } from '~/shared/ui/Select'
import { TagInput } from '~/shared/ui/TagInput'
import { TextField } from '~/shared/ui/TextField'
import { useShopForm } from './useShopForm'

/** Name, address and currency of a shop, and who hears of its orders. */
export function SettingsTab({ shop }: { shop: SalesPortal }) {
  const { t } = useTranslation('salesPortal')
  const { canEdit } = useShopRights()
  const { form, change, bar } = useShopForm(shop)
  const { isAvailable } = usePortalSlugAvailability(form.slug, shop.id)
  const printers = useQuery({
    queryKey: ['print-providers'],
    queryFn: () => callFunction('print-providers', {}),
    staleTime: Infinity,
  })
  const connected = (printers.data?.providers ?? []).filter(({ isConnected }) => isConnected)
  const names = connected.map(({ name }) => name).join(comma())
  return (
    <fieldset disabled={!canEdit} className="max-w-form">
      <FormSection title={t('settings.shop', 'The shop')}>
        <TextField
          label={t('settings.name', 'Name')}
          required
          autoComplete="off"
          maxLength={120}
          problem={form.name.trim() ? undefined : t('settings.nameless', 'Enter a name')}
          value={form.name}
          onChange={(name) => change({ name })}
        />
        <Select
          label={t('settings.currency', 'Currency')}
          help={t('settings.currencyHelp', 'Products in another currency need a price for this shop')}
          options={currenciesWith(form.currency).map((value) => ({ value, label: value }))}
          value={form.currency}
          onChange={(currency) => change({ currency })}
        />
        <div className="sm:col-span-2">
          <SlugField
            ownId={shop.id}
            pathOf={shopPath}
            value={form.slug}
            onChange={(slug) => change({ slug })}
            problem={slugOfName(form.slug) ? undefined : t('settings.noSlug', 'Enter an address')}
          />
        </div>
      </FormSection>
      <FormSection title={t('settings.orders', 'Orders')} columns={1}>
        <Checkbox
          label={t('settings.shipping', 'Ask for a delivery address')}
          value={form.asksForShipping}
          onChange={(asksForShipping) => change({ asksForShipping })}
        />
        <TagInput
          label={t('settings.emails', 'Who gets an email about each order')}
          help={t('settings.emailsHelp', 'Whoever looks after customers is also told here')}
          placeholder={t('settings.addEmail', 'Email addresses')}
          value={form.notification_emails}
          onChange={(notification_emails) => change({ notification_emails })}
        />
        <RadioGroup
          label={t('settings.printing', 'Print orders')}
          options={[
            {
              value: 'manual',
              label: t('settings.byMail', 'Go to these addresses, with the print file'),
            },
            {
              value: 'provider',
              label: t('settings.byPrinter', 'Go to the printer automatically'),
              note: names
                ? t('settings.connected', 'Connected: {{names}}. Orders for others go by email.', { names })
                : t('settings.notConnected', 'No printer is connected, so all orders go by email'),
            },
          ]}
          value={form.isHandedOver ? 'provider' : 'manual'}
          onChange={(way) => change({ isHandedOver: way === 'provider' })}
        />
      </FormSection>
      <SaveBar
        {...bar}
        onSave={() => form.name.trim() && slugOfName(form.slug) && isAvailable !== false && bar.onSave()}
      />
    </fieldset>
  )
}
