import { readFile } from 'node:fs/promises'
import { promisify } from 'node:util'
import { brotliCompress, brotliDecompress, constants } from 'node:zlib'
import type { Backend } from '~/backend/server/backend'
import { builtFile } from '~/backend/server/workAside'

export type BuiltFunction = {
  slug: string
  category: string
  about: string | null
  hash: string
  source_hash: string
  /** Its own file first, then those of other functions that it works with. */
  sources: string[]
  /** What was built from it, its own file first. */
  files: string[]
  callers: number
  ai_logging: 'none' | 'logged' | 'missing'
}

/** All functions of one build, with their sources and files by path. */
export type Build = {
  build: string
  functions: BuiltFunction[]
  sources: Record<string, string>
  files: Record<string, string>
}

const pack = promisify(brotliCompress)
const unpack = promisify(brotliDecompress)
const quick = { params: { [constants.BROTLI_PARAM_QUALITY]: 5 } }

/** What this server was built from. */
export const presentBuild = async (): Promise<Build> =>
  JSON.parse(await readFile(builtFile('functions.json'), 'utf8')) as Build

/** Keeps what this server was built from, unless it has done so before. In development each edit is a build: the first one stays. */
export async function keepFunctions({ database }: Pick<Backend, 'database'>, isDevelopment: boolean): Promise<void> {
  if (isDevelopment && (await database.query('select from edge_function_registry limit 1')).length > 0) return
  const built = await presentBuild()
  const [kept] = await database.query(
    `select from edge_function_builds b where build = $1 and not exists (
       select from edge_function_registry r join edge_function_versions v
         on v.function_slug = r.function_slug and v.version_number = r.current_version
       join jsonb_to_recordset($2::jsonb) f (slug text, hash text) on f.slug = r.function_slug where f.hash <> v.hash)`,
    [built.build, JSON.stringify(built.functions.map(({ slug, hash }) => ({ slug, hash })))],
  )
  if (kept) return
  const packed = (await pack(JSON.stringify(built), quick)).toString('base64')
  await database.query('select internal.keep_functions($1, $2, $3)', [
    built.build,
    packed,
    JSON.stringify(built.functions),
  ])
}

/** A build that was kept. */
export async function keptBuild({ database }: Pick<Backend, 'database'>, build: string): Promise<Build> {
  const [kept] = await database.query<{ packed: string }>('select packed from edge_function_builds where build = $1', [
    build,
  ])
  if (!kept) throw new Error(`The build ${build} was not kept`)
  return JSON.parse((await unpack(Buffer.from(kept.packed, 'base64'))).toString()) as Build
}
