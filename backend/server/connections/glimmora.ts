import * as v from 'valibot'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { ConnectionProblem } from './ConnectionProblem'
import { sendOutside } from './sendOutside'

/** The platform on which people of the sister brand worked before. */
const title = 'Glimmora'

/** The name of a folder, or the names from the top down to it. */
const folder = v.nullish(v.union([v.string(), v.array(v.string())]))

const design = v.object({
  id: v.string(),
  name: v.string(),
  folder,
  width: v.number(),
  height: v.number(),
  pages: v.array(v.object({ page_num: v.number(), svg: v.string() })),
})
const file = v.object({
  id: v.string(),
  name: v.string(),
  folder,
  type: v.string(),
  /** Where its bytes lie, on the same host. */
  path: v.string(),
  /** When it was last changed over there. */
  changed_at: v.nullish(v.string()),
})
const workspace = v.object({
  id: v.string(),
  name: v.string(),
  plan: v.nullish(v.string()),
  is_paid: v.nullish(v.boolean()),
  folders: v.number(),
  files: v.number(),
})
/** `id` is its position: later ones are higher. All else is kept as it comes. */
const contact = v.looseObject({ id: v.number(), email: v.nullish(v.string()), user_id: v.nullish(v.string()) })

export type OldDesign = v.InferOutput<typeof design>
export type OldFile = v.InferOutput<typeof file>
export type OldWorkspace = v.InferOutput<typeof workspace>

/** Whether this copy knows the platform at all. */
export const knowsGlimmora = () => Boolean(process.env.GLIMMORA_ADDRESS && process.env.GLIMMORA_KEY)

async function send(path: string, ends?: number): Promise<Response> {
  const { GLIMMORA_ADDRESS: address, GLIMMORA_KEY: key } = process.env
  if (!address || !key) throw new FunctionProblem(503, 'Glimmora cannot be reached from here')
  return sendOutside({ title }, { url: address + path, headers: { authorization: `Bearer ${key}` } }, ends)
}

async function ask(path: string, ends?: number): Promise<Response | undefined> {
  const answer = await send(path, ends)
  if (answer.ok) return answer
  await answer.body?.cancel()
  if (answer.status === 404) return undefined
  throw new ConnectionProblem('unreachable', title)
}

async function read<T extends v.GenericSchema>(path: string, schema: T): Promise<v.InferOutput<T>> {
  const answer = await ask(path)
  const { success, output } = v.safeParse(schema, await answer?.json().catch(() => undefined))
  if (!success) throw new ConnectionProblem('unreachable', title)
  return output
}

const page = <T extends v.GenericSchema>(item: T) => v.object({ total: v.number(), items: v.array(item) })
const ofPerson = (person: string, kind: string, from: number) =>
  `/users/${encodeURIComponent(person)}/${kind}?from=${from}&most=20`
const ofWorkspace = (id: string, kind: string, from: number, most: number) =>
  `/workspaces/${encodeURIComponent(id)}/${kind}?from=${from}&most=${most}`

/** The next designs of a person there, in the order in which they were made. */
export const readOldDesigns = (person: string, from: number) => read(ofPerson(person, 'designs', from), page(design))
export const readOldFiles = (person: string, from: number) => read(ofPerson(person, 'files', from), page(file))

/** In milliseconds: a film takes its time. */
const longestDownload = 15 * 60_000

/** Undefined for a file that is gone. */
export const downloadOldFile = ({ path }: OldFile) =>
  ask(path.startsWith('/') ? path : `/${path}`, Date.now() + longestDownload)

/** What somebody with this mail address owns there. */
export const readOldWorkspaces = async (email: string) =>
  (await read(`/workspaces?email=${encodeURIComponent(email)}`, v.object({ items: v.array(workspace) }))).items

/** The folders of a workspace, each by the names from the top down to it. */
export const readWorkspaceFolders = (id: string, from: number) =>
  read(ofWorkspace(id, 'folders', from, 100), page(v.array(v.string())))
export const readWorkspaceFiles = (id: string, from: number) => read(ofWorkspace(id, 'files', from, 10), page(file))

/** The next contacts of the whole platform after a position. */
export const readOldContacts = async (after: number, most: number) =>
  (await read(`/contacts?after=${after}&most=${most}`, v.object({ items: v.array(contact) }))).items

const size = v.object({ total_contacts: v.number(), max_id: v.number() })

/** How many contacts there are, and the position of the last one; else what came in place of that. */
export async function countOldContacts() {
  const answer = await send('/contacts/size')
  const body = await answer.text()
  const { success, output } = v.safeParse(v.pipe(v.string(), v.parseJson(), size), body)
  return answer.ok && success ? output : { status: answer.status, body: body.slice(0, 300) }
}
