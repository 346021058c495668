import type { Backend } from '~/backend/server/backend'

/** What an operator decided about a function. Without a build the present version answers. */
type Chosen = { function_slug: string; is_retired: boolean; build: string | null }

const read = `
  select r.function_slug, r.status = 'deprecated' as is_retired, v.build
  from edge_function_registry r
  left join edge_function_versions v on v.function_slug = r.function_slug and v.version_number = r.chosen_version
  where r.status = 'deprecated' or r.chosen_version is not null`

let chosen: Promise<Map<string, Chosen>> | undefined
let listening: Promise<unknown> | undefined

/** They are few, so each process holds all of them, and asks again once one has changed. */
export async function chosenVersion(
  name: string,
  { database }: Pick<Backend, 'database'>,
): Promise<Chosen | undefined> {
  listening ??= database
    .listen('functions', () => (chosen = undefined))
    .catch((error: unknown) => {
      listening = undefined
      throw error
    })
  await listening
  chosen ??= database
    .query<Chosen>(read)
    .then((rows) => new Map(rows.map((row) => [row.function_slug, row])))
    .catch((error: unknown) => {
      chosen = undefined
      throw error
    })
  return (await chosen).get(name)
}
