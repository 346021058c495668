import { useState } from 'react'
import { browserCountry, countryCode } from '~/packages/core/countries'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { namesState, needsPostcode } from '~/packages/core/people/addressLines'
import { AddressOrder } from '~/shared/people/AddressOrder'
import { PhoneInput } from '~/shared/ui/PhoneInput'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import type { useCustomerForm } from './customerForm'

type Props = { form: ReturnType<typeof useCustomerForm>['form']; asksForShipping: boolean }

/** Who orders, and where it goes. */
export function CustomerFields({ form, asksForShipping }: Props) {
  const { t } = useTranslation('storefront')
  const { field } = form
  const [here] = useState(() => browserCountry())
  const { country } = form.values
  // Two letters may be those with which another country begins.
  const land = (country.trim().length > 2 && countryCode(country)) || here
  const wide = 'sm:col-span-2'
  return (
    <div className="grid gap-8">
      <section className="grid gap-4 sm:grid-cols-2">
        <h2 className={`heading text-xl ${wide}`}>{t('checkout.you', 'Your details')}</h2>
        <TextField {...field('name')} required size="lg" label={t('checkout.name', 'Name')} autoComplete="name" />
        <TextField
          {...field('email')}
          required
          size="lg"
          type="email"
          label={t('checkout.email', 'Email')}
          autoComplete="email"
        />
        <TextField
          {...field('company')}
          size="lg"
          label={t('checkout.company', 'Company')}
          autoComplete="organization"
        />
        <PhoneInput
          {...field('phone')}
          countryCode={form.values.country}
          size="lg"
          label={t('checkout.phone', 'Phone')}
          autoComplete="tel"
        />
      </section>
      {asksForShipping && (
        <section className="grid gap-4 sm:grid-cols-2">
          <h2 className={`heading text-xl ${wide}`}>{t('checkout.shipping', 'Delivery address')}</h2>
          <AddressOrder
            country={land}
            street={
              <>
                <div className={wide}>
                  <TextField
                    {...field('address_line_1')}
                    required
                    size="lg"
                    label={t('checkout.address', 'Address')}
                    autoComplete="address-line1"
                  />
                </div>
                <div className={wide}>
                  <TextField
                    {...field('address_line_2')}
                    size="lg"
                    label={t('checkout.address2', 'Floor, entrance or care of')}
                    autoComplete="address-line2"
                  />
                </div>
              </>
            }
            postcode={
              <TextField
                {...field('postal_code')}
                required={needsPostcode(land)}
                size="lg"
                label={t('checkout.postcode', 'Postcode')}
                autoComplete="postal-code"
              />
            }
            city={
              <TextField
                {...field('city')}
                required
                size="lg"
                label={t('checkout.city', 'Town or city')}
                autoComplete="address-level2"
              />
            }
            state={
              namesState.has(land) && (
                <TextField
                  {...field('state')}
                  size="lg"
                  label={t('checkout.state', 'State or region')}
                  autoComplete="address-level1"
                />
              )
            }
          />
          <div className={wide}>
            <TextField
              {...field('country')}
              required
              size="lg"
              label={t('checkout.country', 'Country')}
              autoComplete="country-name"
            />
          </div>
        </section>
      )}
      <Textarea {...field('note')} label={t('checkout.note', 'Anything we should know?')} maxLength={2000} />
    </div>
  )
}
