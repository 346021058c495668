import { needsPostcode } from '~/packages/core/people/addressLines'
import type { OrderType } from '~/packages/core/ordering/guestVenue'
import { isEmail } from '~/packages/core/people/isEmail'
import type { useTranslation } from '~/packages/core/languages/useTranslation'

export type CheckoutDetails = {
  name: string
  phone: string
  orderType: OrderType
  deliveryAddress: string
  deliveryPostcode: string
  wantsOffers: boolean
  email: string
}

type Words = ReturnType<typeof useTranslation>['t']

/** What is missing before something can be ordered, by the field that it belongs to. */
export function detailsProblems(
  details: CheckoutDetails,
  t: Words,
  country: string | null | undefined,
): Partial<Record<keyof CheckoutDetails, string | false>> {
  const { name, phone, orderType, deliveryAddress, deliveryPostcode, wantsOffers, email } = details
  const isDelivery = orderType === 'delivery'
  return {
    name: !name.trim() && t('guests:checkout.nameless', 'Name is required'),
    phone: !phone.trim() && t('guests:checkout.phoneless', 'Phone number is required'),
    deliveryAddress:
      isDelivery && !deliveryAddress.trim() && t('guests:checkout.addressless', 'Delivery address is required'),
    deliveryPostcode:
      isDelivery &&
      needsPostcode(country) &&
      !deliveryPostcode.trim() &&
      t('guests:checkout.postcodeless', 'Postcode is required'),
    email: wantsOffers && !isEmail(email.trim()) && t('guests:checkout.emailless', 'Enter your email address'),
  }
}
