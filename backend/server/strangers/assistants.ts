import type { Relation } from '~/backend/server/database/catalogue'
import { service, type Caller, type Sql } from '~/backend/server/database/database'
import { colleague, offers, stranger, victim, type Procedure } from './attacks'
import { become, belongsTo, isOfCompany } from './company'
import { attempt, tryEach } from './tries'

/** Reads for a person of both companies in one of them. */
const assistant: Caller = {
  role: 'authenticated',
  claims: { role: 'authenticated', sub: colleague.id, lent_workspace: stranger.id },
}

const join = `insert into memberships (workspace_id, user_id, role) values ($1, $2, 'owner')`

/** Everything at once that a person may do in two companies, tried by an assistant that was let into one. */
export async function reachAsAssistant(sql: Sql, tables: Relation[], procedures: Procedure[]): Promise<string[]> {
  const ofCompany = tables.filter(isOfCompany)
  const closed = procedures.filter(({ name }) => !offers.has(name))
  const problems = await attempt(sql, service, async () => {
    await sql.query(join, [stranger.id, colleague.id])
    await sql.query(`update memberships set role = 'owner' where user_id = $1`, [colleague.id])
    const reading = (company: typeof victim) =>
      ofCompany.map((table) => `select from "${table.name}" where ${belongsTo(company, table)}`)
    const open = await tryEach(sql, colleague.owner, reading(stranger))
    const found = await attempt(sql, service, async () => {
      const elsewhere = await tryEach(sql, assistant, [...reading(victim), ...closed.map(({ call }) => call)])
      const names = [...ofCompany.map(({ name }) => `Table ${name}`), ...closed.map(({ name }) => `Function ${name}`)]
      const here = await tryEach(sql, assistant, reading(stranger))
      const writes = tables.flatMap(({ name }) => [`update "${name}" set updated_at = now()`, `delete from "${name}"`])
      const written = await tryEach(sql, assistant, writes)
      await become(sql, service)
      return [
        ...names
          .filter((_, at) => elsewhere[at])
          .map((name) => `${name}: assistants read in another company of their person`),
        ...ofCompany
          .filter((_, at) => (here[at] ?? 0) > (open[at] ?? 0))
          .map(({ name }) => `Table ${name}: assistants read more than their person`),
        ...writes.filter((_, at) => written[at]).map((write) => `Assistants can ${write}`),
        ...(here.some(Boolean) ? [] : ['Assistants read nothing where they were let in']),
      ]
    })
    return found ?? ['No assistant could be let in']
  })
  return problems ?? ['Nobody could have an assistant, so that it was not tried']
}
