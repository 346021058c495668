/*
 * Draws the inputs for how an order is received and whom it is for. It holds no state: values are
 * read from the form passed in and changes go back through field() and change(), so the checkout
 * sees them at once. The order type decides whether the address is asked for, and the wish for
 * offers whether an email is.
 */
import { needsPostcode } from '~/packages/core/people/addressLines'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { OrderType } from '~/packages/core/ordering/guestVenue'
import { AddressOrder } from '~/shared/people/AddressOrder'
import type { useForm } from '~/shared/records/useForm'
import { PhoneInput } from '~/shared/ui/PhoneInput'
import { Checkbox } from '~/shared/ui/Checkbox'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { TextField } from '~/shared/ui/TextField'
import type { CheckoutDetails } from './checkoutDetails'
import { orderTypesOf, type OpenedMenu } from './orderingData'

/**
 * Typed from the hook itself, so this prop follows when useForm changes what it returns.
 */
type Props = { menu: OpenedMenu; form: ReturnType<typeof useForm<CheckoutDetails>> }

export function DetailsFields({ menu, form }: Props) {
  const { t } = useTranslation('guests')
  const { values, field, change } = form
  // As a Record over OrderType this must name each type; one added there without words here fails
  // to compile.
  const words: Record<OrderType, string> = {
    table: t('type.table', 'At the table'),
    collection: t('type.collection', 'Collect it'),
    delivery: t('type.delivery', 'Delivery'),
  }
  // With a single type the choice is hidden and nothing here sets orderType, so the form must
  // already hold that type when it arrives.
  const types = orderTypesOf(menu)
  // Fields that disappear are not cleared here: a guest who switches from delivery to collection
  // and back finds the address still in the form. Whatever reads these values should therefore
  // look at orderType and wantsOffers first. Whether the postcode is marked as required depends on
  // the workspace's country.
  return (
    <div className="mt-6 grid gap-5">
      {types.length > 1 && (
        <SegmentedRadioGroup
          label={t('type.title', 'How do you get it?')}
          options={types.map((value) => ({ value, label: words[value] }))}
          value={values.orderType}
          onChange={(orderType) => change({ orderType })}
        />
      )}
      <TextField {...field('name')} required size="lg" label={t('name', 'Name')} autoComplete="name" />
      <PhoneInput
        {...field('phone')}
        countryCode={menu.workspace.country}
        required
        size="lg"
        label={t('phone', 'Phone')}
        autoComplete="tel"
      />
      {values.orderType === 'delivery' && (
        <AddressOrder
          country={menu.workspace.country}
          street={
            <TextField
              {...field('deliveryAddress')}
              required
              size="lg"
              label={t('address', 'Address')}
              autoComplete="street-address"
            />
          }
          postcode={
            <TextField
              {...field('deliveryPostcode')}
              required={needsPostcode(menu.workspace.country)}
              size="lg"
              label={t('postcode', 'Postcode')}
              autoComplete="postal-code"
            />
          }
        />
      )}
      <Checkbox
        label={t('offers', 'Send me rewards and offers')}
        value={values.wantsOffers}
        onChange={(wantsOffers) => change({ wantsOffers })}
      />
      {values.wantsOffers && (
        <TextField
          {...field('email')}
          required
          size="lg"
          type="email"
          label={t('email', 'Email')}
          help={t('offersHelp', 'Each email has a way to stop them.')}
          autoComplete="email"
        />
      )}
    </div>
  )
}
