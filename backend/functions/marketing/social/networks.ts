import { setTimeout } from 'node:timers/promises'
import * as v from 'valibot'
import type { Connection } from '~/backend/server/connections/connectionTo'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { readAgreed } from '~/backend/server/connections/sendOutside'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { wordsAt } from '~/packages/core/social/postWords'

export type NetworkAccount = { platform: string; name: string; external_id: string }
/** A picture that everybody may open, and its bytes for networks that want them sent. */
export type Picture = { address: string; read: () => Promise<Uint8Array<ArrayBuffer>> }
export type NetworkPost = Pick<NetworkAccount, 'platform' | 'external_id'> & {
  content: string
  link_url: string | null
  pictures: Picture[]
}
/** Puts a post out, and answers under which id it stands there. */
export type PutOut = () => Promise<string>

/** Under which connection each network is reached. */
export const serviceOf: Record<string, string> = { linkedin: 'linkedin', facebook: 'facebook', instagram: 'facebook' }

const graph = 'https://graph.facebook.com/v23.0'
const person = v.object({ sub: v.string(), name: v.string() })
const pages = v.object({
  data: v.array(
    v.object({
      id: v.string(),
      name: v.string(),
      access_token: v.string(),
      instagram_business_account: v.optional(v.object({ id: v.string(), username: v.optional(v.string()) })),
    }),
  ),
})
const made = v.object({ id: v.string() })

/** What a network answers. What it refuses is thrown in its own words. */
async function ask<T extends v.GenericSchema>(
  connection: Connection,
  url: string,
  schema: T,
  body?: object,
): Promise<v.InferOutput<T>> {
  const sent = { method: 'POST', headers: { 'content-type': 'application/json' }, body: JSON.stringify(body) }
  const answer = await connection.fetch(url, body ? sent : {})
  // Nobody knows then whether it did what it was asked.
  if (answer.status >= 500) throw new ConnectionProblem('unreachable', 'The network')
  const found: unknown = await answer.json().catch(() => undefined)
  const problem = v.safeParse(v.object({ error: v.object({ message: v.string() }) }), found)
  if (problem.success) throw new FunctionProblem(502, problem.output.error.message)
  const read = v.safeParse(schema, found)
  if (!answer.ok || !read.success) throw new FunctionProblem(502, `The network answered with ${answer.status}`)
  return read.output
}

const pagesOf = (connection: Connection) =>
  ask(
    connection,
    `${graph}/me/accounts?limit=100&fields=id,name,access_token,instagram_business_account{id,username}`,
    pages,
  )

/** The pages and profiles that a connection may write to. */
export async function accountsOf(connection: Connection, service: string): Promise<NetworkAccount[]> {
  if (service === 'linkedin') {
    const { sub, name } = await ask(connection, 'https://api.linkedin.com/v2/userinfo', person)
    return [{ platform: 'linkedin', name, external_id: `urn:li:person:${sub}` }]
  }
  const { data } = await pagesOf(connection)
  return data.flatMap(({ id, name, instagram_business_account: own }) => [
    { platform: 'facebook', name, external_id: id },
    ...(own ? [{ platform: 'instagram', name: own.username ?? name, external_id: own.id }] : []),
  ])
}

const linkedIn = 'https://api.linkedin.com/rest'
const linkedInHeaders = {
  'content-type': 'application/json',
  'linkedin-version': '202506',
  'x-restli-protocol-version': '2.0.0',
}

/** What LinkedIn answers to something new. */
async function sendToLinkedIn(connection: Connection, path: string, body: object): Promise<Response> {
  const sent = { method: 'POST', headers: linkedInHeaders, body: JSON.stringify(body) }
  const answer = await connection.fetch(`${linkedIn}/${path}`, sent)
  if (answer.ok) return answer
  if (answer.status >= 500) throw new ConnectionProblem('unreachable', 'LinkedIn')
  const said = v.safeParse(v.object({ message: v.string() }), await answer.json().catch(() => undefined))
  throw new FunctionProblem(502, said.success ? said.output.message : `LinkedIn answered with ${answer.status}`)
}

const upload = v.object({ value: v.object({ uploadUrl: v.string(), image: v.string() }) })

export async function storeAtLinkedIn(connection: Connection, owner: string, picture: Picture): Promise<string> {
  const order = { initializeUploadRequest: { owner } }
  const begun = await sendToLinkedIn(connection, 'images?action=initializeUpload', order)
  const { uploadUrl, image } = (await readAgreed(upload, begun)).value
  const stored = await connection.fetch(uploadUrl, { method: 'PUT', body: await picture.read() })
  if (!stored.ok) throw new FunctionProblem(502, 'LinkedIn did not take the image')
  return image
}

async function readyForLinkedIn(connection: Connection, post: NetworkPost): Promise<PutOut> {
  const { external_id: author, content, link_url, pictures } = post
  const images: string[] = []
  // A link shows one picture there.
  for (const picture of link_url ? pictures.slice(0, 1) : pictures) {
    // oxlint-disable-next-line no-await-in-loop -- they keep their order
    images.push(await storeAtLinkedIn(connection, author, picture))
  }
  const [first] = images
  const shown = link_url
    ? { article: { source: link_url, title: link_url, thumbnail: first } }
    : images.length > 1
      ? { multiImage: { images: images.map((id) => ({ id })) } }
      : first && { media: { id: first } }
  const body = {
    author,
    // These signs mean something there; "#" does before a word alone, as it should.
    commentary: content.replace(/[\\|{}@[\]()<>*_~]|#(?![\p{L}\p{N}])/gu, String.raw`\$&`),
    visibility: 'PUBLIC',
    distribution: { feedDistribution: 'MAIN_FEED', targetEntities: [], thirdPartyDistributionChannels: [] },
    lifecycleState: 'PUBLISHED',
    ...(shown && { content: shown }),
  }
  return async () => (await sendToLinkedIn(connection, 'posts', body)).headers.get('x-restli-id') ?? ''
}

type Make = (path: string, body: object) => Promise<string>

const progress = v.object({ status_code: v.string() })

/** Instagram fetches the pictures itself, which takes a moment. */
async function untilFetched(connection: Connection, id: string, access_token: string): Promise<void> {
  const address = `${graph}/${id}?${new URLSearchParams({ fields: 'status_code', access_token })}`
  for (let tries = 0; tries < 30; tries++) {
    // oxlint-disable-next-line no-await-in-loop -- asked again after a while
    const { status_code } = await ask(connection, address, progress)
    if (status_code === 'FINISHED') return
    if (status_code !== 'IN_PROGRESS') throw new FunctionProblem(502, 'Instagram could not fetch the image')
    // oxlint-disable-next-line no-await-in-loop
    await setTimeout(2000)
  }
}

async function readyForFacebook(make: Make, post: NetworkPost): Promise<PutOut> {
  const { content, link_url, pictures } = post
  // Beside pictures a link is words.
  if (pictures.length === 0) return () => make('feed', { message: content, link: link_url ?? undefined })
  const stored = await Promise.all(pictures.map(({ address: url }) => make('photos', { url, published: false })))
  const message = wordsAt('facebook', post, true)
  return () => make('feed', { message, attached_media: stored.map((media_fbid) => ({ media_fbid })) })
}

async function readyForInstagram(
  make: Make,
  isFetched: (id: string) => Promise<void>,
  post: NetworkPost,
): Promise<PutOut> {
  const { pictures } = post
  const [first, ...others] = pictures
  if (!first) throw new FunctionProblem(422, 'Instagram doesn’t take posts without an image')
  const caption = wordsAt('instagram', post, true)
  const part = ({ address: image_url }: Picture) => make('media', { image_url, is_carousel_item: true })
  const creation_id =
    others.length === 0
      ? await make('media', { image_url: first.address, caption })
      : await make('media', { media_type: 'CAROUSEL', caption, children: await Promise.all(pictures.map(part)) })
  await isFetched(creation_id)
  return () => make('media_publish', { creation_id })
}

/** Readies a post with its pictures. Nobody there sees anything of it before it is put out. */
export async function readyPost(connection: Connection, post: NetworkPost): Promise<PutOut> {
  const { platform, external_id } = post
  if (platform === 'linkedin') return readyForLinkedIn(connection, post)
  const { data } = await pagesOf(connection)
  const page = data.find(({ id, instagram_business_account: own }) => id === external_id || own?.id === external_id)
  if (!page) throw new FunctionProblem(409, 'This account is no longer among those that are connected')
  const { access_token } = page
  const make: Make = async (path, body) =>
    (await ask(connection, `${graph}/${external_id}/${path}`, made, { ...body, access_token })).id
  if (platform === 'facebook') return readyForFacebook(make, post)
  return readyForInstagram(make, (id) => untilFetched(connection, id, access_token), post)
}
