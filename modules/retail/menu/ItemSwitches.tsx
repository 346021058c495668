/*
 * Draws the switches of the item form that are plain yes or no, and writes each turn straight back
 * into the form it is handed; it keeps no state of its own. Counting with the product is offered
 * only while the item has a product and is counted at all. Hiding that switch leaves its value in
 * the form as it was.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { useForm } from '~/shared/records/useForm'
import { Switch } from '~/shared/ui/Switch'
import type { ItemForm } from './menuItem'

/**
 * A field of type boolean maps to its own name and the others to never, which drops out of the
 * union: is_new stays, price and name go. So toggle cannot be given a field that holds no boolean.
 */
type SwitchName = { [Name in keyof ItemForm]: ItemForm[Name] extends boolean ? Name : never }[keyof ItemForm]

type Props = {
  form: ReturnType<typeof useForm<ItemForm>>
  /** It is sold elsewhere, too. */
  hasProduct: boolean
}

/** Where an item is sold, and how guests see it there. */
export function ItemSwitches({ form, hasProduct }: Props) {
  const { t } = useTranslation('retail')
  // The computed key hands on one field at a time: toggle('is_new') turned on calls form.change
  // with { is_new: true }.
  const toggle = (name: SwitchName) => ({
    value: form.values[name],
    onChange: (isOn: boolean) => form.change({ [name]: isOn }),
  })
  return (
    <fieldset className="grid gap-3 border-t pt-4 sm:col-span-2">
      <legend className="sr-only">{t('menu.where', 'Where it is sold')}</legend>
      <Switch label={t('menu.available', 'On sale')} {...toggle('is_available')} />
      <Switch label={t('menu.onPos', 'At the counter')} {...toggle('display_on_pos')} />
      <Switch label={t('menu.onWeb', 'In online ordering')} {...toggle('display_on_web')} />
      <Switch label={t('menu.onQr', 'On the menu at the tables')} {...toggle('display_on_qr')} />
      <Switch label={t('menu.isNew', 'Guests see it as new')} {...toggle('is_new')} />
      <Switch label={t('menu.isPopular', 'Guests see it as popular')} {...toggle('is_popular')} />
      <Switch label={t('menu.counted', 'Counted in stock')} {...toggle('stock_tracking')} />
      {hasProduct && form.values.stock_tracking && (
        <Switch
          label={t('menu.countedWithProduct', 'Counted with the product')}
          help={t('menu.countedWithProductHelp', 'What is sold here or elsewhere leaves the same stock')}
          {...toggle('counted_with_product')}
        />
      )}
    </fieldset>
  )
}
