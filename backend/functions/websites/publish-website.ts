import * as v from 'valibot'
import { heldAsSaved } from '~/backend/functions/websites/sites/heldAsSaved'
import { refusedBy } from '~/backend/functions/create/projects/heldByRules'
import { mayHandOut } from '~/backend/functions/create/projects/mayHandOut'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { storeContents } from '~/backend/server/storage/storeContents'
import { service, type Sql } from '~/backend/server/database/database'

const id = v.pipe(v.string(), v.uuid())
const slug = v.pipe(v.string(), v.maxLength(200))
const mostPages = 10_500
const body = v.object({
  website_id: id,
  /** Of this publication. Sent again with the same one, the site is published once. */
  publication: id,
  /** The version of the project that these documents show. */
  version: v.nullable(v.number()),
  language: v.pipe(v.string(), v.regex(/^[a-zA-Z-]{2,12}$/)),
  pages: v.pipe(v.array(v.object({ slug, document: v.string() })), v.minLength(1), v.maxLength(mostPages)),
  /** Of the pages that came before these, where a site is too large for one request. */
  sent: v.optional(v.pipe(v.array(slug), v.maxLength(mostPages)), () => []),
  /** The header and footer of the site, for pages that the shop adds. It comes with the last pages. */
  frame: v.optional(v.string()),
})

/** Removes the documents of a publication that never comes to its end. With none of them, nothing is removed. */
const removeLater = (sql: Sql, publication: string, names: string[]) =>
  sql.query(`select internal.run_later('remove-files', $1, now() + interval '1 hour', $2)`, [
    JSON.stringify({ bucket: 'published-sites', names }),
    publication,
  ])

/** Puts the finished documents of a site online: all of them, or none. */
export default edgeFunction(async (call) => {
  const { website_id, publication, version, language, pages, sent, frame } = await readBody(call.request, body)
  const [site] = await call.asCaller((sql) =>
    sql.query<{ workspace_id: string; subdomain: string; publication: string | null; canvas_design_id: string | null }>(
      `select workspace_id, subdomain, publication, canvas_design_id from websites
       where id = $1 and workspace_id in (select my_workspaces('website', 'contribute'))`,
      [website_id],
    ),
  )
  if (!site) throw new FunctionProblem(403, 'You may not publish this website')
  if (site.canvas_design_id && !(await mayHandOut(call, site.canvas_design_id, 'publish')))
    throw new FunctionProblem(403, 'The template of this website does not allow it to be published')
  const withheld = site.canvas_design_id
    ? await heldAsSaved(call, site.canvas_design_id, { pages, frame, before: sent.length })
    : []
  if (withheld.length > 0) throw refusedBy(withheld)
  if (!site.subdomain) throw new FunctionProblem(422, 'Choose an address for the website first')
  const answer = { subdomain: site.subdomain }
  if (site.publication === publication) return answer
  const folder = `${site.workspace_id}/${website_id}/${publication}`
  const nameOf = (_: unknown, at: number) => `${folder}/${at}.html`
  const slugs = [...sent, ...pages.map((page) => page.slug)]
  const documents = [...pages.map(({ document }) => document), ...(frame === undefined ? [] : [frame])]
  const contents = documents.map((document, at) => ({
    place: { bucket: 'published-sites', name: nameOf(document, sent.length + at) },
    type: 'text/html',
    content: new Blob([document], { type: 'text/html' }),
  }))
  await storeContents(contents, service, call.backend, async (sql) => {
    if (frame === undefined) return removeLater(sql, publication, slugs.map(nameOf))
    if (sent.length > 0) {
      const before = await sql.query(
        `select from storage.objects where bucket_id = 'published-sites' and name = any ($1)`,
        [sent.map(nameOf)],
      )
      if (before.length < sent.length) throw new FunctionProblem(409, 'Some pages are missing. Publish again')
      await removeLater(sql, publication, [])
    }
    await sql.query(
      `select internal.run_later('remove-files', internal.publication_files(w), now() + interval '1 minute')
       from websites w where id = $1 and publication is not null`,
      [website_id],
    )
    return sql.query(
      `update websites set status = 'published', published_at = now(), published_version = $2, publication = $3, published_slugs = $4,
         settings = coalesce(settings, '{}') || jsonb_build_object('language', $5::text) where id = $1`,
      [website_id, version, publication, slugs, language],
    )
  })
  return answer
})
