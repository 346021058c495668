/*
 * Names the parts of a profile that a field can be bound to, each as a value and a translatable
 * label. The value is what a binding stores as profile_field_id, so a changed value would leave
 * fields saved earlier without a match.
 */
import { text, type Text } from '~/packages/core/text'

/** What a field can take from the profile of whoever fills in a template. */
export const profileFields: { value: string; label: Text }[] = [
  { value: 'full_name', label: text('brand:fields.fullName', 'Full name') },
  { value: 'first_name', label: text('brand:fields.firstName', 'First name') },
  { value: 'last_name', label: text('brand:fields.lastName', 'Last name') },
  { value: 'job_title', label: text('brand:fields.jobTitle', 'Job title') },
  { value: 'department', label: text('brand:fields.department', 'Department') },
  { value: 'company', label: text('brand:fields.company', 'Company') },
  { value: 'email', label: text('brand:fields.email', 'Email') },
  { value: 'phone', label: text('brand:fields.phone', 'Phone') },
  { value: 'address', label: text('brand:fields.cityAndCountry', 'City and country') },
  { value: 'website', label: text('brand:fields.website', 'Website') },
  { value: 'linkedin_url', label: text('brand:fields.linkedin', 'LinkedIn') },
  { value: 'instagram_url', label: text('brand:fields.instagram', 'Instagram') },
]

/**
 * Kept apart because an image can take this alone, while text and qr choose from the list above.
 */
export const portraitField = { value: 'avatar_url', label: text('brand:fields.portrait', 'Portrait') }
