/*
 * Holds the words and choices for filling in a business profile. A map gives the label of a
 * profile field, and two lists give the choices of legal form and industry, as pairs of a value to
 * keep and a label to show. The labels are built once, when the module loads, as Text made from a
 * key and an English wording, so nothing here needs a component or a hook.
 */
import { type ProfileField } from '~/packages/core/phones/businessProfile'
import { text, type Text } from '~/packages/core/text'

/**
 * The Record type ties this map to ProfileField: a field added there fails the type check until it
 * has a label here, and a label for a field that is gone fails too. Key and wording may differ, as
 * with region, which is shown as "State or region".
 */
export const fieldNames: Record<ProfileField, Text> = {
  legal_name: text('phone:kycDialog.legalName', 'Legal name'),
  business_type: text('phone:kycDialog.businessType', 'Legal form'),
  industry: text('phone:kycDialog.industry', 'Industry'),
  registration_number: text('phone:kycDialog.registrationNumber', 'Tax or registration number'),
  website: text('phone:kycDialog.website', 'Website'),
  street: text('phone:kycDialog.street', 'Street'),
  city: text('phone:kycDialog.city', 'City'),
  region: text('phone:kycDialog.region', 'State or region'),
  postal_code: text('phone:kycDialog.postalCode', 'Postcode'),
  country: text('phone:kycDialog.country', 'Country'),
  contact_first_name: text('phone:kycDialog.firstName', 'First name'),
  contact_last_name: text('phone:kycDialog.lastName', 'Last name'),
  contact_title: text('phone:kycDialog.jobTitle', 'Job title'),
  contact_email: text('phone:kycDialog.email', 'Email'),
  contact_phone: text('phone:kycDialog.phone', 'Phone'),
  use_description: text('phone:kycDialog.use', 'What you write to people about'),
  message_sample: text('phone:kycDialog.sample', 'An example of such an SMS'),
  second_message_sample: text('phone:kycDialog.secondSample', 'Another example'),
  consent_description: text('phone:kycDialog.consent', 'How people agree to get them'),
}

/** In the words of the carriers, which take no others. */
export const businessTypes: { value: string; label: Text }[] = [
  { value: 'Corporation', label: text('phone:kycDialog.corporation', 'Corporation') },
  { value: 'Limited Liability Corporation', label: text('phone:kycDialog.limited', 'Limited company') },
  { value: 'Partnership', label: text('phone:kycDialog.partnership', 'Partnership') },
  { value: 'Co-operative', label: text('phone:kycDialog.cooperative', 'Cooperative') },
  { value: 'Non-profit Corporation', label: text('phone:kycDialog.nonProfit', 'Non-profit') },
]
/**
 * The label cannot be worked out from the value: REAL_ESTATE is shown as Property and
 * NOT_FOR_PROFIT as Charity. Values are typed as plain strings, so the compiler does not catch a
 * misspelt one.
 */
export const industries: { value: string; label: Text }[] = [
  { value: 'RETAIL', label: text('phone:kycDialog.retail', 'Retail') },
  { value: 'MANUFACTURING', label: text('phone:kycDialog.manufacturing', 'Manufacturing') },
  { value: 'FOOD_AND_BEVERAGE', label: text('phone:kycDialog.food', 'Food and drink') },
  { value: 'HOSPITALITY', label: text('phone:kycDialog.hospitality', 'Hospitality') },
  { value: 'PROFESSIONAL_SERVICES', label: text('phone:kycDialog.services', 'Professional services') },
  { value: 'TECHNOLOGY', label: text('phone:kycDialog.technology', 'Technology') },
  { value: 'HEALTHCARE', label: text('phone:kycDialog.health', 'Health') },
  { value: 'EDUCATION', label: text('phone:kycDialog.education', 'Education') },
  { value: 'FINANCIAL', label: text('phone:kycDialog.financial', 'Finance') },
  { value: 'REAL_ESTATE', label: text('phone:kycDialog.property', 'Property') },
  { value: 'TRANSPORTATION', label: text('phone:kycDialog.transport', 'Transport') },
  { value: 'MEDIA', label: text('phone:kycDialog.media', 'Media') },
  { value: 'NOT_FOR_PROFIT', label: text('phone:kycDialog.charity', 'Charity') },
]
