/*
 * Lists the spaces and pages that one connection can reach in Confluence, and reads a single page
 * into blocks. Requests go through ask, which checks the answer against a schema; lists go through
 * all, which follows the link from each part to the next. A caller takes siteId from spaces() and
 * hands it back to the other methods. Nothing is kept between calls, so read asks for the sites
 * anew.
 */
import * as v from 'valibot'
import type { Connection } from '~/backend/server/connections/connectionTo'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { readPage } from './readPage'
import type { ReadPage } from './runs'
import { unreadable } from './unreadable'

/**
 * Ids may come as numbers or strings; from here on they are strings, so 42 and "42" compare equal.
 */
const id = v.pipe(v.union([v.string(), v.number()]), v.transform(String))
const site = v.object({ id: v.string(), name: v.string(), url: v.string() })
const space = v.object({ id, key: v.string(), name: v.string() })
const child = v.object({ id, title: v.optional(v.nullable(v.string()), '') })
/**
 * Entries stay unchecked here; all() checks them against the schema of its caller.
 */
const list = v.object({
  results: v.array(v.unknown()),
  _links: v.optional(v.object({ next: v.optional(v.string()) })),
})
const whole = v.object({
  id,
  title: v.string(),
  parentId: v.nullish(id),
  body: v.object({ view: v.object({ value: v.string() }) }),
  _links: v.object({ webui: v.string() }),
})

export type Space = v.InferOutput<typeof space> & { siteId: string; siteName: string }

/**
 * Counts the parts of a list, not its entries: with limit=250 a list ends after at most 40 × 250 =
 * 10,000.
 */
const mostPages = 40

/** What one person can read in Confluence. */
export function confluence({ fetch }: Pick<Connection, 'fetch'>) {
  async function ask<T extends v.GenericSchema>(address: string, schema: T): Promise<v.InferOutput<T>> {
    const answer = await fetch(`https://api.atlassian.com${address}`, { headers: { accept: 'application/json' } })
    // A failed answer and a body that is no JSON both become undefined, which no schema used here
    // accepts, so they end in the same error as a wrong shape.
    const read = v.safeParse(schema, answer.ok ? await answer.json().catch(() => undefined) : undefined)
    if (!read.success) throw unreadable('Confluence', answer)
    return read.output
  }
  const home = (siteId: string) => `/ex/confluence/${encodeURIComponent(siteId)}`
  /** All of a list that comes in parts. */
  async function all<T extends v.GenericSchema>(siteId: string, path: string, schema: T): Promise<v.InferOutput<T>[]> {
    const found: unknown[] = []
    // Must begin with a slash, as the next link must, because home(siteId) is put right before it.
    let next: string | undefined = `/wiki/api/v2/${path}`
    for (let part = 0; next && part < mostPages; part++) {
      // oxlint-disable-next-line no-await-in-loop -- each part names the next one
      const { results, _links }: v.InferOutput<typeof list> = await ask(home(siteId) + next, list)
      found.push(...results)
      next = _links?.next
    }
    // One entry of the wrong shape fails the whole list.
    return v.parse(v.array(schema), found)
  }
  const sites = () => ask('/oauth/token/accessible-resources', v.array(site))
  return {
    async spaces(): Promise<Space[]> {
      const found = await Promise.all(
        (await sites()).map(async ({ id: siteId, name: siteName }) =>
          (await all(siteId, 'spaces?limit=250&status=current', space)).map((one) => ({ ...one, siteId, siteName })),
        ),
      )
      return found.flat()
    },
    async space(siteId: string, key: string) {
      const [found] = await all(siteId, `spaces?keys=${encodeURIComponent(key)}`, space)
      if (!found) throw new FunctionProblem(404, 'This space no longer exists')
      return found
    },
    /** The pages right below another one, or at the top of a space. */
    async pages(siteId: string, spaceKey: string, parentId?: string) {
      if (parentId) return all(siteId, `pages/${encodeURIComponent(parentId)}/children?limit=250`, child)
      // Pages are listed by the id of a space, not its key. Since this goes through this, pages
      // must be called on the returned object, not detached from it.
      const { id: spaceId } = await this.space(siteId, spaceKey)
      return all(siteId, `spaces/${spaceId}/pages?depth=root&status=current&limit=250`, child)
    },
    async read(siteId: string, pageId: string): Promise<ReadPage> {
      // Needed just for the address people open; a site that is not in the list falls back to a
      // general one below.
      const [own] = (await sites()).filter((one) => one.id === siteId)
      const path = `${home(siteId)}/wiki/api/v2/pages/${encodeURIComponent(pageId)}?body-format=view`
      const { id: found, title, parentId, body, _links } = await ask(path, whole)
      const url = `${own?.url ?? 'https://www.atlassian.com'}/wiki${_links.webui}`
      const { blocks } = readPage(`<main>${body.view.value}</main>`, url)
      return { id: found, title, url, blocks, parent: parentId ?? undefined }
    },
  }
}
