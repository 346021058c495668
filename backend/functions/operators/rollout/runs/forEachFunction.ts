import type { Outcome, Run } from './run'

/** Works through all functions. What `work` answers is what is wrong with one. */
export async function forEachFunction(
  { backend, note }: Run,
  work: (slug: string) => Promise<string | undefined>,
): Promise<Outcome> {
  const functions = await backend.database.query<{ slug: string }>(
    `select function_slug as slug from edge_function_registry where status = 'active' order by function_slug`,
  )
  let failed = 0
  await note({ total: functions.length })
  for (const [index, { slug }] of functions.entries()) {
    // oxlint-disable-next-line no-await-in-loop -- the server has others to answer meanwhile
    const problem = await work(slug)
    if (problem) failed += 1
    const processed = index + 1
    if (problem || processed % 20 === 0 || processed === functions.length)
      // oxlint-disable-next-line no-await-in-loop
      await note({ processed, failed, succeeded: processed - failed }, { error: problem })
  }
  return {}
}
