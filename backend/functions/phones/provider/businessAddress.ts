/*
 * Registers a company's address with Twilio, so that numbers can be bought in countries that ask
 * for one. sendAddress looks up the country's rules, refuses where papers are needed that it
 * cannot supply, then creates the address and, where there are rules, a bundle that it hands in
 * for review. readAddressStatus asks later what became of that bundle. Both go through askAs,
 * which turns silence and refusals into errors for the person, so a failed step stops the steps
 * after it.
 */
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { kindNames, type NumberKind } from './numbersForSale'
import { accountAddress, accountOfCountry, askProvider, providerLogin, type ServedBy } from './providerAccount'

export type BusinessAddress = {
  countryCode: string
  numberType: NumberKind
  businessName: string
  streetAddress: string
  city: string
  region: string
  postalCode: string
  email: string
  /** What the company has told of itself, by the provider's names. */
  known: Record<string, string | null | undefined>
}
export type AddressStatus = 'pending' | 'approved' | 'rejected'
/**
 * The bundle is null where the country has no rules to check; there is then nothing to ask about
 * later.
 */
export type KeptAddress = { twilio_address_sid: string; twilio_bundle_sid: string | null; status: AddressStatus }

type Paper = { type: string; fields?: string[] }
/**
 * The supporting documents are a list of lists, which sendAddress flattens before it goes through
 * them.
 */
type Regulation = {
  sid: string
  requirements?: {
    end_user?: { fields?: string[] }[]
    supporting_document?: { name?: string; accepted_documents?: Paper[] }[][]
  }
}
type Told = { sid?: string; message?: string; status?: string; results?: Regulation[] }

const rules = 'https://numbers.twilio.com/v2/RegulatoryCompliance'

/** What the provider says; what it refuses, in its own words. */
async function askAs(account: ServedBy, url: string, fields?: Record<string, string>): Promise<Told> {
  // No answer and an error on the provider's side both become 502 with the advice to try again.
  // Other refusals become 422, because the person has to change something.
  const answer = await askProvider(url, fields, providerLogin(account))
  if (!answer || answer.status >= 500)
    throw new FunctionProblem(502, 'The phone provider did not answer. Try again in a moment')
  // A body that is not JSON counts as an empty one, so a refusal without a readable reason still
  // gets the general sentence below.
  const told: Told = await answer.json().catch(() => ({}))
  if (!answer.ok)
    throw new FunctionProblem(
      422,
      told.message ?? 'Could not verify your business details with Twilio. Please review and retry.',
    )
  return told
}

/** Gives the account of a country an address, and sends it to the country where that wants to look at it. */
export async function sendAddress(about: BusinessAddress): Promise<KeptAddress> {
  const { countryCode, numberType, businessName, email } = about
  const account = accountOfCountry(countryCode)
  const ask = (url: string, fields?: Record<string, string>) => askAs(account, url, fields)
  // Kept as a function because it is needed at two points, and in the longer path only after the
  // checks that may refuse.
  const addAddress = async () => {
    const { sid = '' } = await ask(accountAddress('Addresses.json', account), {
      CustomerName: businessName,
      Street: about.streetAddress,
      City: about.city,
      Region: about.region || about.city,
      // The provider wants one everywhere, and takes this one where there are none.
      PostalCode: about.postalCode || '00000',
      IsoCountry: countryCode,
    })
    return sid
  }
  // Used twice, to look up the rules and to create the bundle, so both speak of the same country
  // and kind of number. A space in the kind's name becomes a hyphen, as 'toll free' would become
  // 'toll-free'.
  const kind = {
    IsoCountry: countryCode,
    NumberType: kindNames[numberType][1].replace(' ', '-'),
    EndUserType: 'business',
  }
  const { results = [] } = await ask(`${rules}/Regulations?${new URLSearchParams(kind)}`)
  // Where several sets of rules match, the first one counts.
  const [regulation] = results
  if (!regulation) return { twilio_address_sid: await addAddress(), twilio_bundle_sid: null, status: 'approved' }
  // Each requirement can be met by one of several papers. Those that ask for an address take this one.
  const { end_user = [], supporting_document = [] } = regulation.requirements ?? {}
  // For each requirement this finds the first accepted paper with an address_sids field, since an
  // address is the one proof that can be given here. Where none has it, paper stays undefined and
  // the requirement lands in the list of others.
  const papers = supporting_document.flat().map(({ name, accepted_documents = [] }) => ({
    name,
    paper: accepted_documents.find(({ fields }) => fields?.includes('address_sids')),
  }))
  const others = papers.flatMap(({ name, paper }) => (paper ? [] : (name ?? 'a document')))
  if (others.length > 0)
    throw new FunctionProblem(422, `This country also wants to see papers at Twilio: ${others.join(', ')}`)
  // Each refusal above would leave another one there.
  const address = await addAddress()
  // The values named here come after the spread, so they win over anything of the same name in
  // what the company has told.
  const known: Record<string, unknown> = { ...about.known, business_name: businessName, email, address_sids: [address] }
  // Picks the asked fields that have a value and leaves out the rest: asked for business_name and
  // website with no website known, it gives just business_name. A field named twice appears once,
  // because it becomes a key of an object.
  const attributesOf = (fields: string[] = []) =>
    JSON.stringify(Object.fromEntries(fields.flatMap((name) => (known[name] ? [[name, known[name]]] : []))))

  // The bundle has to exist first, because the company and the papers are attached to it by its
  // sid.
  const { sid: bundle = '' } = await ask(`${rules}/Bundles`, {
    ...kind,
    FriendlyName: businessName,
    Email: email,
    RegulationSid: regulation.sid,
  })
  const { sid: company = '' } = await ask(`${rules}/EndUsers`, {
    FriendlyName: businessName,
    Type: 'business',
    Attributes: attributesOf(['business_name', ...end_user.flatMap(({ fields = [] }) => fields)]),
  })
  // Two requirements may accept the same type of paper. The map keeps one for each type, so the
  // same document is not created twice.
  const different = new Map(papers.flatMap(({ paper }) => (paper ? [[paper.type, paper]] : [])))
  const items = await Promise.all(
    [...different.values()].map(async ({ type: Type, fields }) => {
      const paper = { FriendlyName: businessName, Type, Attributes: attributesOf(fields) }
      return (await ask(`${rules}/SupportingDocuments`, paper)).sid ?? ''
    }),
  )
  // All parts have to be attached before the bundle is handed in, so this is awaited as a whole;
  // one failed assignment keeps it from being sent for review.
  await Promise.all(
    [company, ...items].map((ObjectSid) => ask(`${rules}/Bundles/${bundle}/ItemAssignments`, { ObjectSid })),
  )
  await ask(`${rules}/Bundles/${bundle}`, { Status: 'pending-review' })
  // Nothing is decided yet at this point. The sid kept here is what readAddressStatus needs to ask
  // again.
  return { twilio_address_sid: address, twilio_bundle_sid: bundle, status: 'pending' }
}

/** What the country has decided. */
export async function readAddressStatus(bundle: string, account: ServedBy = null): Promise<AddressStatus> {
  const { status } = await askAs(account, `${rules}/Bundles/${bundle}`)
  // A provisional approval counts as approved. Every state that is neither an approval nor a
  // rejection, such as a review that still goes on, reads as pending.
  if (status === 'twilio-approved' || status === 'provisionally-approved') return 'approved'
  return status === 'twilio-rejected' ? 'rejected' : 'pending'
}
