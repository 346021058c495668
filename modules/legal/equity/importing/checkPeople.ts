import { told, type OpenedFile, type Reason, type Work } from './checkedImport'
import {
  personOf,
  readContactsFile,
  readGenericStakeholders,
  readHoldings,
  type ImportedHolder,
  type ImportedRow,
} from './importedRows'
import type { Newcomer } from './people'

const isEmpty = (row: ImportedRow | undefined) => !row || Object.values(row).every((value) => !value.trim())

/** Names the lines of which a reader has made nothing. */
export function tellOthers(
  work: Work,
  file: OpenedFile,
  read: { place: number }[],
  nameOf: (row: ImportedRow) => string = () => '',
): void {
  const places = new Set(read.map(({ place }) => place))
  file.rows.forEach((row, place) => {
    if (places.has(place) || isEmpty(row)) return
    told(work, file, { place, name: nameOf(row), outcome: 'left', reason: 'empty' })
  })
}

/** Somebody new, unless another person has their address: who that is can only be said by whoever brings the files. */
export function admit(work: Work, newcomer: Newcomer, isNeeded = false) {
  const { people, choices } = work
  const { name, email } = newcomer
  const known = people.find(name, email)
  if (known || people.hasNamesakes(name, email)) return known
  const key = personOf(name, email)
  const other = people.atAddress(email)
  if (!other || choices.taken.has(key)) return people.add(newcomer)
  const isNeededNow = isNeeded || Boolean(work.missing.get(key)?.isNeeded)
  work.missing.set(key, { key, name, email, sharesWith: other.name, isNeeded: isNeededNow })
  return undefined
}

/** Why a row finds nobody. */
export const whyNobody = ({ people }: Work, name: string, email: string, otherwise: Reason): Reason =>
  people.hasNamesakes(name, email) ? 'namesakes' : otherwise

/** What an import knows of a holder and the register does not. */
function fillIn({ known: holders, result }: Work, id: string, holder: ImportedHolder): boolean {
  const { name, email, phone, trustName, address } = holder
  const known = holders.get(id)
  if (!known) return false
  const added = Object.fromEntries(
    Object.entries(storedAddress(address)).filter(([part, value]) => value && !known.address[part]),
  )
  const isChanged =
    Boolean(phone && !known.phone) || Boolean(trustName && !known.institution_name) || Object.keys(added).length > 0
  // By its origin whoever is renamed here is found again.
  const origin = known.origin ? null : personOf(name, email)
  if (isChanged || origin) {
    result.filled.push({ id, phone: phone || null, institution_name: trustName || null, address: added, origin })
  }
  return isChanged
}

/** As companies keep their addresses, too. */
export const storedAddress = ({ street, unit, postCode, ...rest }: ImportedHolder['address']) =>
  Object.fromEntries(
    Object.entries({ ...rest, street: [street, unit].filter(Boolean).join(', '), postal_code: postCode }).filter(
      ([, value]) => value,
    ),
  )

export function* checkHolders(work: Work, file: OpenedFile): Generator<undefined> {
  const isContacts = file.kind === 'contacts'
  const isKnown = (name: string, email: string) =>
    work.choices.taken.has(personOf(name, email)) || work.people.find(name, email) !== undefined
  const holders = isContacts ? readContactsFile(file.rows, isKnown) : readGenericStakeholders(file.rows)
  const before = new Set<string>()
  for (const holder of holders) {
    yield
    const { name, email, place } = holder
    const known = work.people.find(name, email)
    if (known && before.has(known.id)) {
      told(work, file, { place, name, outcome: 'left', reason: 'twice' })
      continue
    }
    const person = known ?? admit(work, holder)
    if (person) before.add(person.id)
    if (!person) told(work, file, { place, name, outcome: 'left', reason: whyNobody(work, name, email, 'address') })
    else if (!known) told(work, file, { place, name, outcome: 'new' })
    else told(work, file, { place, name, outcome: fillIn(work, known.id, holder) ? 'changed' : 'same' })
  }
  if (!isContacts) return tellOthers(work, file, holders)
  const places = new Set(holders.map(({ place }) => place))
  for (const [place, row] of file.rows.entries()) {
    if (places.has(place) || isEmpty(row)) continue
    yield
    const [alone] = readContactsFile([row])
    const name = alone?.name ?? ''
    // Known by now, it is the same person once more; else somebody else has their address.
    const reason = !alone ? 'empty' : admit(work, alone) ? 'twice' : whyNobody(work, name, alone.email, 'address')
    told(work, file, { place, name, outcome: 'left', reason })
  }
}

/** A list of who holds options says only who they are. */
export function* checkOptionHolders(work: Work, file: OpenedFile): Generator<undefined> {
  const holders = readHoldings(file.rows)
  for (const { name, email, place } of holders) {
    yield
    const known = work.people.find(name, email)
    const person = known ?? admit(work, { name, email, type: 'employee' })
    told(work, file, {
      place,
      name,
      ...(person
        ? { outcome: known ? 'same' : 'new' }
        : { outcome: 'left', reason: whyNobody(work, name, email, 'address') }),
    })
  }
  tellOthers(work, file, holders)
}
