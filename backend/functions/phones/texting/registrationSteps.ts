import { accountAddress, type ProviderFields } from '~/backend/functions/phones/provider/providerAccount'
import { normalizeDialNumber } from '~/packages/core/phones/dialNumber'
import type { BusinessProfile } from '~/packages/core/phones/businessProfile'

/** What the provider calls the parts that are done, by the name of their step. */
export type Done = Record<string, string>

type Step = {
  name: string
  url: (done: Done) => string
  fields: (profile: BusinessProfile, done: Done) => ProviderFields
}

const hub = 'https://trusthub.twilio.com/v1'
const messaging = 'https://messaging.twilio.com/v1'
/** The provider's names for its rules: for the profile of a customer, and for texts to the United States. */
const rules = { profile: 'RNdfbf3fae0e1107f8aded0e7cead80bf5', texts: 'RNb0d4771c2c98518d916a3d4cd70a8f8b' }

/** Whose numbers companies have, by country. */
const registers: Record<string, string | undefined> = {
  US: 'EIN',
  CA: 'CBN',
  GB: 'CN',
  AU: 'ACN',
  IN: 'CIN',
  RO: 'VATRN',
}

const words = (value: string | null) => value?.trim() ?? ''
const inside = (kind: string, whole: string, part: string): Step => ({
  name: `${part} in ${whole}`,
  url: (done) => `${hub}/${kind}/${done[whole]}/EntityAssignments`,
  fields: (_, done) => ({ ObjectSid: done[part] ?? '' }),
})
const checked = (kind: string, whole: string, PolicySid: string): Step => ({
  name: `${whole} checked`,
  url: (done) => `${hub}/${kind}/${done[whole]}/Evaluations`,
  fields: () => ({ PolicySid }),
})
const sent = (kind: string, whole: string): Step => ({
  name: `${whole} sent`,
  url: (done) => `${hub}/${kind}/${done[whole]}`,
  fields: () => ({ Status: 'pending-review' }),
})

/** Who the company is, until its brand lies with the carriers. */
export const brandSteps: Step[] = [
  {
    name: 'profile',
    url: () => `${hub}/CustomerProfiles`,
    fields: (profile) => ({
      FriendlyName: words(profile.legal_name),
      Email: words(profile.contact_email),
      PolicySid: rules.profile,
    }),
  },
  {
    name: 'business',
    url: () => `${hub}/EndUsers`,
    fields: (profile) => ({
      FriendlyName: words(profile.legal_name),
      Type: 'customer_profile_business_information',
      Attributes: JSON.stringify({
        business_name: words(profile.legal_name),
        business_identity: 'direct_customer',
        business_type: profile.business_type,
        business_industry: profile.industry,
        business_registration_identifier: registers[words(profile.country)] ?? 'Other',
        business_registration_number: words(profile.registration_number),
        business_regions_of_operation: 'USA_AND_CANADA',
        website_url: words(profile.website),
        social_media_profile_urls: '',
      }),
    }),
  },
  inside('CustomerProfiles', 'profile', 'business'),
  {
    name: 'person',
    url: () => `${hub}/EndUsers`,
    fields: (profile) => ({
      FriendlyName: `${words(profile.contact_first_name)} ${words(profile.contact_last_name)}`,
      Type: 'authorized_representative_1',
      Attributes: JSON.stringify({
        first_name: words(profile.contact_first_name),
        last_name: words(profile.contact_last_name),
        business_title: words(profile.contact_title),
        job_position: 'Other',
        email: words(profile.contact_email),
        phone_number: normalizeDialNumber(words(profile.contact_phone), { contactCountry: profile.country }),
      }),
    }),
  },
  inside('CustomerProfiles', 'profile', 'person'),
  {
    name: 'address',
    url: () => accountAddress('Addresses.json'),
    fields: (profile) => ({
      CustomerName: words(profile.legal_name),
      Street: words(profile.street),
      City: words(profile.city),
      Region: words(profile.region) || words(profile.city),
      // The provider wants one everywhere, and takes this one where there are none.
      PostalCode: words(profile.postal_code) || '00000',
      IsoCountry: words(profile.country),
    }),
  },
  {
    name: 'paper',
    url: () => `${hub}/SupportingDocuments`,
    fields: (profile, done) => ({
      FriendlyName: words(profile.legal_name),
      Type: 'customer_profile_address',
      Attributes: JSON.stringify({ address_sids: done.address }),
    }),
  },
  inside('CustomerProfiles', 'profile', 'paper'),
  // That of whoever runs this copy, under which all its customers stand.
  {
    name: 'platform in profile',
    url: (done) => `${hub}/CustomerProfiles/${done.profile}/EntityAssignments`,
    fields: () => ({ ObjectSid: process.env.TWILIO_BUSINESS_PROFILE ?? '' }),
  },
  checked('CustomerProfiles', 'profile', rules.profile),
  sent('CustomerProfiles', 'profile'),
  {
    name: 'texts',
    url: () => `${hub}/TrustProducts`,
    fields: (profile) => ({
      FriendlyName: words(profile.legal_name),
      Email: words(profile.contact_email),
      PolicySid: rules.texts,
    }),
  },
  {
    name: 'use',
    url: () => `${hub}/EndUsers`,
    fields: (profile) => ({
      FriendlyName: words(profile.legal_name),
      Type: 'us_a2p_messaging_profile_information',
      Attributes: JSON.stringify({
        company_type: profile.business_type === 'Non-profit Corporation' ? 'non-profit' : 'private',
      }),
    }),
  },
  inside('TrustProducts', 'texts', 'use'),
  inside('TrustProducts', 'texts', 'profile'),
  checked('TrustProducts', 'texts', rules.texts),
  sent('TrustProducts', 'texts'),
  {
    name: 'brand',
    url: () => `${messaging}/a2p/BrandRegistrations`,
    fields: (_, done) => ({
      CustomerProfileBundleSid: done.profile ?? '',
      A2PProfileBundleSid: done.texts ?? '',
      // Closer looks at a company cost extra, and only those who write thousands of texts a day need one.
      SkipAutomaticSecVet: 'true',
    }),
  },
]

/** What the company writes to people, once the carriers know it. */
export const campaignSteps: Step[] = [
  {
    name: 'service',
    url: () => `${messaging}/Services`,
    fields: (profile) => ({ FriendlyName: words(profile.legal_name).slice(0, 64) }),
  },
  {
    name: 'campaign',
    url: (done) => `${messaging}/Services/${done.service}/Compliance/Usa2p`,
    fields: (profile, done) => ({
      BrandRegistrationSid: done.brand ?? '',
      Description: words(profile.use_description),
      MessageFlow: words(profile.consent_description),
      MessageSamples: [words(profile.message_sample), words(profile.second_message_sample)],
      UsAppToPersonUsecase: 'LOW_VOLUME',
      HasEmbeddedLinks: 'true',
      HasEmbeddedPhone: 'false',
    }),
  },
]

export const brandAddress = (done: Done) => `${messaging}/a2p/BrandRegistrations/${done.brand}`
export const campaignAddress = (done: Done) => `${messaging}/Services/${done.service}/Compliance/Usa2p/${done.campaign}`
