import * as v from 'valibot'
import type { Connection } from '~/backend/server/connections/connectionTo'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'

export type NetworkAccount = { platform: string; name: string; external_id: string }
export type NetworkPost = Pick<NetworkAccount, 'platform' | 'external_id'> & {
  content: string
  link_url: string | null
  media_urls: string[]
}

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
  const found: unknown = await answer.json().catch(() => undefined)
  const problem = v.safeParse(v.object({ error: v.object({ message: v.string() }) }), found)
  if (problem.success) throw new FunctionProblem(502, problem.output.error.message)
  const read = v.safeParse(schema, found)
  if (!answer.ok || !read.success) throw new FunctionProblem(502, `The network answered with ${answer.status}`)
  return read.output
}

const pagesOf = (connection: Connection) =>
  ask(connection, `${graph}/me/accounts?fields=id,name,access_token,instagram_business_account{id,username}`, pages)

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

async function publishAtLinkedIn(connection: Connection, { external_id, content, link_url }: NetworkPost) {
  const answer = await connection.fetch('https://api.linkedin.com/rest/posts', {
    method: 'POST',
    headers: {
      'content-type': 'application/json',
      'linkedin-version': '202506',
      'x-restli-protocol-version': '2.0.0',
    },
    body: JSON.stringify({
      author: external_id,
      // These signs mean something there.
      commentary: content.replace(/[\\|{}@[\]()<>#*_~]/g, String.raw`\$&`),
      visibility: 'PUBLIC',
      distribution: { feedDistribution: 'MAIN_FEED', targetEntities: [], thirdPartyDistributionChannels: [] },
      lifecycleState: 'PUBLISHED',
      ...(link_url && { content: { article: { source: link_url, title: link_url } } }),
    }),
  })
  if (!answer.ok) {
    const said = v.safeParse(v.object({ message: v.string() }), await answer.json().catch(() => undefined))
    throw new FunctionProblem(502, said.success ? said.output.message : `LinkedIn answered with ${answer.status}`)
  }
  return answer.headers.get('x-restli-id') ?? ''
}

/** Publishes a post, and answers under which id it stands there. */
export async function publish(connection: Connection, post: NetworkPost): Promise<string> {
  const { platform, external_id, content, link_url, media_urls } = post
  if (platform === 'linkedin') return publishAtLinkedIn(connection, post)
  const { data } = await pagesOf(connection)
  const page = data.find(({ id, instagram_business_account: own }) => id === external_id || own?.id === external_id)
  if (!page) throw new FunctionProblem(409, 'This account is no longer among those that are connected')
  const { access_token } = page
  if (platform === 'facebook') {
    const body = { message: content, link: link_url ?? undefined, access_token }
    return (await ask(connection, `${graph}/${external_id}/feed`, made, body)).id
  }
  const [image_url] = media_urls
  if (!image_url) throw new FunctionProblem(422, 'Instagram takes no post without a picture')
  const caption = [content, link_url].filter(Boolean).join('\n\n')
  const { id } = await ask(connection, `${graph}/${external_id}/media`, made, { image_url, caption, access_token })
  return (await ask(connection, `${graph}/${external_id}/media_publish`, made, { creation_id: id, access_token })).id
}
