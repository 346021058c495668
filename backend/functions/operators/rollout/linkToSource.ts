import { service } from '~/backend/server/database/database'
import { type FunctionCall, FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { keptBuild } from '~/backend/server/functions/versions/builds'
import { signFiles } from '~/backend/server/storage/signFiles'
import { storeContents } from '~/backend/server/storage/storeContents'

const bucket = 'function-sources'

/** A link to what a version was made from: its own file, then what it works with, each below its name. */
export async function linkToSource({ backend }: FunctionCall, slug: string, version: number): Promise<string> {
  const [kept] = await backend.database.query<{ build: string }>(
    'select build from edge_function_versions where function_slug = $1 and version_number = $2',
    [slug, Number.isInteger(version) ? version : 0],
  )
  if (!kept) throw new FunctionProblem(404, 'This version was not kept')
  const name = `${slug}/${version}.txt`
  const sign = async () => (await signFiles({ bucket, names: [name], seconds: 3600, caller: service }, backend))[0]
  let link = await sign()
  if (!link) {
    const { functions, sources } = await keptBuild(backend, kept.build)
    const own = functions.find((one) => one.slug === slug)
    const text = (own?.sources ?? []).map((path) => `// ${path}\n\n${sources[path] ?? ''}`).join('\n')
    const content = { place: { bucket, name }, type: 'text/plain', content: new Blob([text]) }
    // Somebody else may ask for the same source at this moment.
    await storeContents([content], service, backend, async () => {}).catch(() => {})
    link = await sign()
  }
  if (!link) throw new FunctionProblem(500, 'The source could not be read')
  return `${backend.address}/storage/v1${link}`
}
