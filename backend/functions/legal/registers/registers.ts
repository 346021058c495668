import * as v from 'valibot'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { readFields, sendOutside } from '~/backend/server/connections/sendOutside'

/** A company as its register knows it, in the words of the page's form. */
type Hit = {
  legalName: string
  entityName: string
  crn: string
  jurisdiction: string
  incorporationDate?: string
  authorizedShares?: number
  currency?: string
  registeredAddress: { street: string; city: string; state?: string; postalCode: string; country: string }
}

type Register = { title: string; search: (title: string, text: string) => Promise<Hit[]> }

const word = v.fallback(v.string(), '')
const perhaps = v.fallback(v.optional(v.string()), undefined)

const norwegian = v.object({
  organisasjonsnummer: v.string(),
  navn: v.string(),
  stiftelsesdato: perhaps,
  kapital: v.fallback(
    v.optional(v.object({ antallAksjer: v.fallback(v.optional(v.number()), undefined), valuta: perhaps })),
    undefined,
  ),
  forretningsadresse: v.fallback(
    v.object({ adresse: v.fallback(v.array(v.string()), []), postnummer: word, poststed: word, landkode: word }),
    { adresse: [], postnummer: '', poststed: '', landkode: '' },
  ),
})

const british = v.object({
  title: v.string(),
  company_number: v.string(),
  date_of_creation: perhaps,
  address: v.fallback(
    v.object({ premises: word, address_line_1: word, locality: word, region: perhaps, postal_code: word }),
    { premises: '', address_line_1: '', locality: '', region: undefined, postal_code: '' },
  ),
})

/** The answer of a register, which may be down or refuse. */
async function ask(title: string, url: string, headers: Record<string, string> = {}) {
  const answer = await sendOutside({ title }, { url, headers: { accept: 'application/json', ...headers } })
  // Of a number that it does not know a register says so by its status.
  if (answer.status === 404 || answer.status === 410) return {}
  if (!answer.ok) throw new FunctionProblem(502, `${title} does not answer at the moment (${answer.status})`)
  return readFields(answer)
}

const readAll = <Schema extends v.GenericSchema>(schema: Schema, found: unknown[]) =>
  found.flatMap((one) => {
    const { success, output } = v.safeParse(schema, one)
    return success ? [output] : []
  })

/** In Norwegian registers names of places are written in capitals. */
const asName = (text: string) => text.toLowerCase().replaceAll(/(^|[\s-])\p{L}/gu, (start) => start.toUpperCase())

/** The public registers that can be asked, by their country. */
export const registers: Record<string, Register> = {
  NO: {
    title: 'Brønnøysundregistrene',
    async search(title, text) {
      const home = 'https://data.brreg.no/enhetsregisteret/api/enheter'
      const number = text.replaceAll(/\s/g, '')
      const isNumber = /^\d{9}$/.test(number)
      const query = new URLSearchParams({ navn: text, size: '10' })
      const fields = await ask(title, isNumber ? `${home}/${number}` : `${home}?${query}`)
      const { enheter } = v.parse(
        v.object({ enheter: v.fallback(v.array(v.unknown()), []) }),
        v.parse(v.fallback(v.looseObject({}), {}), fields._embedded),
      )
      return readAll(norwegian, isNumber ? [fields] : enheter).map(
        ({ organisasjonsnummer, navn, stiftelsesdato, kapital, forretningsadresse: address }) => ({
          legalName: navn,
          entityName: navn,
          crn: organisasjonsnummer,
          jurisdiction: 'NO',
          incorporationDate: stiftelsesdato,
          authorizedShares: kapital?.antallAksjer,
          currency: kapital?.valuta,
          registeredAddress: {
            street: address.adresse.join(', '),
            city: asName(address.poststed),
            postalCode: address.postnummer,
            country: address.landkode || 'NO',
          },
        }),
      )
    },
  },
  GB: {
    title: 'Companies House',
    async search(title, text) {
      const key = process.env.COMPANIES_HOUSE_KEY
      if (!key) throw new FunctionProblem(503, `${title} is not set up on this server`)
      const query = new URLSearchParams({ q: text, items_per_page: '10' })
      const url = `https://api.company-information.service.gov.uk/search/companies?${query}`
      const { items } = await ask(title, url, { authorization: `Basic ${btoa(`${key}:`)}` })
      return readAll(british, Array.isArray(items) ? items : []).map((found) => ({
        legalName: found.title,
        entityName: found.title,
        crn: found.company_number,
        jurisdiction: 'GB',
        incorporationDate: found.date_of_creation,
        registeredAddress: {
          street: [found.address.premises, found.address.address_line_1].filter(Boolean).join(' '),
          city: found.address.locality,
          state: found.address.region,
          postalCode: found.address.postal_code,
          country: 'GB',
        },
      }))
    },
  },
}
