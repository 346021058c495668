import { reasonOf } from '~/shared/notices/reasonOf'
import { colon } from '~/packages/core/languages/colon'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import type { ReadEmployee } from './importStaff'

/** So many go in one request, which is done before the database gives up on it. */
const atOnce = 100

/** Hands rows on many at a time, and where one of them is refused each by itself. Answers the refused ones with the reason. */
async function inSteps<Row>(rows: Row[], store: (some: Row[]) => PromiseLike<{ error: unknown }>) {
  const refused: { row: Row; reason: string }[] = []
  for (let first = 0; first < rows.length; first += atOnce) {
    const some = rows.slice(first, first + atOnce)
    // oxlint-disable-next-line no-await-in-loop -- the next ones may build on them
    const { error } = await store(some)
    for (const row of error ? some : []) {
      // oxlint-disable-next-line no-await-in-loop -- only where one of them was refused
      const alone = await store([row])
      if (alone.error) refused.push({ row, reason: reasonOf(alone.error) })
    }
  }
  return refused
}

/** Stores people, and links their managers afterwards, as these may stand anywhere in the same file. */
export async function storeStaff(workspace_id: string, read: ReadEmployee[], known: Map<string, string>) {
  const rows = read.map(({ person }) => ({ ...person, workspace_id }))
  const refused = await inSteps(rows, (some) =>
    backendClient.from('employees').upsert(some, { onConflict: 'id', ignoreDuplicates: true }),
  )
  const lost = new Set(refused.map(({ row }) => row.id))
  const ids = new Map([...known, ...read.map(({ person }) => [person.email ?? '', person.id] as const)])
  const leaderOf = (email: string) => {
    const id = email ? ids.get(email) : undefined
    return id && !lost.has(id) ? id : undefined
  }
  const stored = read.filter(({ person }) => !lost.has(person.id))
  const links = stored.flatMap(({ person, leader }) => {
    const reports_to = leaderOf(leader)
    return reports_to && reports_to !== person.id ? [{ id: person.id, reports_to }] : []
  })
  const unknown = new Set(stored.flatMap(({ leader }) => (leader && !leaderOf(leader) ? [leader] : [])))
  const unlinked = await inSteps(links, (p_changes) =>
    backendClient.rpc('change_records', { p_kind: 'employee', p_changes }),
  )
  const names = new Map(rows.map(({ id, legal_name }) => [id, legal_name]))
  return {
    success: rows.length - refused.length,
    errors: [
      ...[...refused, ...unlinked].map(({ row, reason }) => `${names.get(row.id)}${colon()}${reason}`),
      ...[...unknown].map((email) =>
        translations.t('staff:import.noLeader', 'No manager {{email}} in the list', { email }),
      ),
    ],
  }
}
