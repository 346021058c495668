import { needsPostcode } from '~/packages/core/people/addressLines'

/** What carriers want to know of a company. Only regions and postcodes are not found everywhere. */
export const profileFields = [
  'legal_name',
  'business_type',
  'industry',
  'registration_number',
  'website',
  'street',
  'city',
  'region',
  'postal_code',
  'country',
  'contact_first_name',
  'contact_last_name',
  'contact_title',
  'contact_email',
  'contact_phone',
  'use_description',
  'message_sample',
  'second_message_sample',
  'consent_description',
] as const

export type ProfileField = (typeof profileFields)[number]
export type BusinessProfile = Record<ProfileField, string | null>

/** Carriers send back texts that are shorter. */
export const leastLengths: Partial<Record<ProfileField, number>> = {
  use_description: 40,
  message_sample: 20,
  second_message_sample: 20,
  consent_description: 40,
}

/** The fields without which no carrier looks at a registration. */
export const missingFields = (profile: Partial<BusinessProfile> | undefined): ProfileField[] =>
  profileFields.filter(
    (name) =>
      name !== 'region' &&
      (name !== 'postal_code' || needsPostcode(profile?.country)) &&
      (profile?.[name]?.trim().length ?? 0) < (leastLengths[name] ?? 1),
  )
