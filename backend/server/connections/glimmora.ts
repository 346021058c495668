import * as v from 'valibot'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { ConnectionProblem } from './ConnectionProblem'
import { sendOutside } from './sendOutside'

/** The platform on which people of the sister brand worked before. */
const title = 'Glimmora'

const design = v.object({
  id: v.string(),
  name: v.string(),
  folder: v.nullish(v.string()),
  width: v.number(),
  height: v.number(),
  pages: v.array(v.object({ page_num: v.number(), svg: v.string() })),
})
const file = v.object({
  id: v.string(),
  name: v.string(),
  folder: v.nullish(v.string()),
  type: v.string(),
  /** Where its bytes lie, on the same host. */
  path: v.string(),
})
export type OldDesign = v.InferOutput<typeof design>
export type OldFile = v.InferOutput<typeof file>

async function ask(path: string): Promise<Response | undefined> {
  const { GLIMMORA_ADDRESS: address, GLIMMORA_KEY: key } = process.env
  if (!address || !key) throw new FunctionProblem(503, 'Glimmora cannot be reached from here')
  const answer = await sendOutside({ title }, { url: address + path, headers: { authorization: `Bearer ${key}` } })
  if (answer.ok) return answer
  await answer.body?.cancel()
  if (answer.status === 404) return undefined
  throw new ConnectionProblem('unreachable', title)
}

const page = <T extends v.GenericSchema>(item: T) => v.object({ total: v.number(), items: v.array(item) })

async function read<T extends v.GenericSchema>(person: string, kind: string, from: number, item: T) {
  const answer = await ask(`/users/${encodeURIComponent(person)}/${kind}?from=${from}&most=20`)
  const { success, output } = v.safeParse(page(item), await answer?.json().catch(() => undefined))
  if (!success) throw new ConnectionProblem('unreachable', title)
  return output
}

/** The next designs of a person there, in the order in which they were made. */
export const readOldDesigns = (person: string, from: number) => read(person, 'designs', from, design)
export const readOldFiles = (person: string, from: number) => read(person, 'files', from, file)

/** Undefined for a file that is gone. */
export const downloadOldFile = ({ path }: OldFile) => ask(path.startsWith('/') ? path : `/${path}`)
