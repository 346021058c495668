import { personOf, type ImportedHolder } from './importedRows'

type Known = { id: string; name: string; email: string | null; origin: string | null }
export type Person = { id: string; name: string; email: string }
export type Newcomer = Pick<ImportedHolder, 'name' | 'email'> & Partial<ImportedHolder>

const plain = (name: string) => name.trim().toLowerCase()

/** The holders of a company, to whom an import adds others. They are found by name and address together. */
export function peopleOf(known: Known[]) {
  const byPerson = new Map<string, Person>()
  const byName = new Map<string, Person[]>()
  const byAddress = new Map<string, Person>()
  const added = new Map<string, Newcomer>()
  /** Nobody can say which of them is meant. */
  const namesakes = new Set<string>()
  const note = (person: Person, origin: string | null) => {
    const key = personOf(person.name, person.email)
    if (byPerson.has(key)) namesakes.add(key)
    byPerson.set(key, person)
    // Whoever was renamed here is still called so there.
    if (origin) byPerson.set(origin, person)
    byName.set(plain(person.name), [...(byName.get(plain(person.name)) ?? []), person])
    if (person.email && !byAddress.has(person.email)) byAddress.set(person.email, person)
  }
  for (const { id, name, email, origin } of known) note({ id, name, email: email ?? '' }, origin)

  return {
    /** A name is enough only where one of both has no address, and nobody else is called so. */
    find(name: string, email: string): Person | undefined {
      const key = personOf(name, email)
      if (namesakes.has(key)) return undefined
      const same = byPerson.get(key)
      if (same) return same
      const [first, ...others] = (byName.get(plain(name)) ?? []).filter((one) => !email || !one.email)
      return others.length === 0 ? first : undefined
    },
    hasNamesakes: (name: string, email: string): boolean => namesakes.has(personOf(name, email)),
    /** Who has this address already. */
    atAddress: (email: string): Person | undefined => (email ? byAddress.get(email) : undefined),
    add(newcomer: Newcomer): Person {
      const person = { id: crypto.randomUUID(), name: newcomer.name, email: newcomer.email }
      note(person, null)
      added.set(person.id, newcomer)
      return person
    },
    added,
  }
}
export type People = ReturnType<typeof peopleOf>
