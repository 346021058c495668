import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { kindNames, type NumberKind } from './numbersForSale'
import { accountAddress, askProvider } from './providerAccount'

export type BusinessAddress = {
  countryCode: string
  numberType: NumberKind
  businessName: string
  streetAddress: string
  city: string
  region: string
  postalCode: string
  email: string
}
export type AddressStatus = 'pending' | 'approved' | 'rejected'
export type KeptAddress = { twilio_address_sid: string; twilio_bundle_sid: string | null; status: AddressStatus }

type Regulation = {
  sid: string
  requirements?: { supporting_document?: { accepted_documents?: { type: string; fields?: string[] }[] }[][] }
}
type Told = { sid?: string; message?: string; status?: string; results?: Regulation[] }

const rules = 'https://numbers.twilio.com/v2/RegulatoryCompliance'

/** What the provider says; what it refuses, in its own words. */
async function ask(url: string, fields?: Record<string, string>): Promise<Told> {
  const answer = await askProvider(url, fields)
  if (!answer || answer.status >= 500)
    throw new FunctionProblem(502, 'The telephone provider gave no answer. Try again in a moment')
  const told: Told = await answer.json().catch(() => ({}))
  if (!answer.ok)
    throw new FunctionProblem(
      422,
      told.message ?? 'Could not verify your business details with Twilio. Please review and retry.',
    )
  return told
}

/** Gives the provider an address, and sends it to the country where that wants to look at it. */
export async function sendAddress(about: BusinessAddress): Promise<KeptAddress> {
  const { countryCode, numberType, businessName, email } = about
  const { sid: address = '' } = await ask(accountAddress('Addresses.json'), {
    CustomerName: businessName,
    Street: about.streetAddress,
    City: about.city,
    Region: about.region || about.city,
    PostalCode: about.postalCode,
    IsoCountry: countryCode,
  })
  const kind = {
    IsoCountry: countryCode,
    NumberType: kindNames[numberType][1].replace(' ', '-'),
    EndUserType: 'business',
  }
  const { results = [] } = await ask(`${rules}/Regulations?${new URLSearchParams(kind)}`)
  const [regulation] = results
  if (!regulation) return { twilio_address_sid: address, twilio_bundle_sid: null, status: 'approved' }

  const { sid: bundle = '' } = await ask(`${rules}/Bundles`, {
    ...kind,
    FriendlyName: businessName,
    Email: email,
    RegulationSid: regulation.sid,
  })
  const { sid: company = '' } = await ask(`${rules}/EndUsers`, {
    FriendlyName: businessName,
    Type: 'business',
    Attributes: JSON.stringify({ business_name: businessName }),
  })
  // Each requirement can be met by one of several papers. Those that ask for an address take this one.
  const papers = (regulation.requirements?.supporting_document ?? []).flat().flatMap(({ accepted_documents = [] }) => {
    const paper = accepted_documents.find(({ fields }) => fields?.includes('address_sids'))
    return paper ? [paper.type] : []
  })
  const items = await Promise.all(
    [...new Set(papers)].map(async (Type) => {
      const Attributes = JSON.stringify({ address_sids: [address] })
      return (await ask(`${rules}/SupportingDocuments`, { FriendlyName: businessName, Type, Attributes })).sid ?? ''
    }),
  )
  await Promise.all(
    [company, ...items].map((ObjectSid) => ask(`${rules}/Bundles/${bundle}/ItemAssignments`, { ObjectSid })),
  )
  await ask(`${rules}/Bundles/${bundle}`, { Status: 'pending-review' })
  return { twilio_address_sid: address, twilio_bundle_sid: bundle, status: 'pending' }
}

/** What the country has decided. */
export async function readAddressStatus(bundle: string): Promise<AddressStatus> {
  const { status } = await ask(`${rules}/Bundles/${bundle}`)
  if (status === 'twilio-approved') return 'approved'
  return status === 'twilio-rejected' ? 'rejected' : 'pending'
}
