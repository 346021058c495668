import { type FoundProject, projectReader, projectWithoutRow } from '~/modules/create/services/access/storedProject'
import { createWebsiteDesign } from '~/modules/create/services/createWebsiteDesign'
import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import { moveProjects } from '~/modules/create/services/projectChanges'
import { saveDesign } from '~/modules/create/services/store/saveDesign'
import { readWebsite, type Website, writeWebsite } from '~/modules/websites/content/website'
import { isId } from '~/packages/core/isId'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import type { Design } from '~/shared/drawing/stored/design'
import { pageName, websiteOf } from './storedWebsite'

async function findWebsite(reference: string) {
  const { data } = await backendClient
    .from('websites')
    .select('id, name, workspace_id, canvas_design_id, template')
    .eq(isId(reference) ? 'id' : 'short_id', reference)
    .limit(1)
    .maybeSingle()
    .throwOnError()
  return data
}

/** The pages of a site from before it was a project, with all their style sheets. */
async function readEarlierPages(websiteId: string) {
  const { data } = await backendClient
    .from('website_pages')
    .select('id, title, slug, grapesjs_html, grapesjs_css')
    .eq('website_id', websiteId)
    .order('sort_order')
    .order('created_at')
    .throwOnError()
  const pages = data.map(({ id, title, slug, grapesjs_html }) => ({
    id,
    name: title ?? '',
    slug: slug ?? '',
    html: grapesjs_html ?? '',
  }))
  const css = [...new Set(data.map(({ grapesjs_css }) => grapesjs_css ?? ''))].join('\n')
  return readWebsite({ version: 1, gjsProject: {}, css, pages, needsHydration: true }, pageName)
}

/** Such a site for people who may look at it, but make no project of it. */
async function readEarlierWebsite(reference: string): Promise<FoundProject<{ content: Website }> | null> {
  const website = await findWebsite(reference)
  if (!website?.workspace_id) return null
  const { id, name, workspace_id } = website
  const project = { ...projectWithoutRow('website', id, workspace_id, name), can_edit: false }
  return { project, stored: { project, content: await readEarlierPages(id), isNew: true } }
}

/** The id of the template that a site knows by its short name. Without one it counts as begun from nothing. */
async function templateCalled(slug: string): Promise<string | undefined> {
  const called = backendClient.from('design_templates').select('id').match({ project_type: 'website', slug })
  const { data } = await called.order('scope', { ascending: false }).limit(1).throwOnError()
  return data[0]?.id
}

/** Makes a project of such a site. The site leads there only once all of it is stored, and only if nobody was faster. */
async function adoptWebsite(site: { id: string; name: string; workspace_id: string; template: string | null }) {
  const { id, name, workspace_id, template } = site
  const earlier = await readEarlierPages(id)
  // The rules of its template hold in the project, too.
  const facts = { ...earlier.facts, ...(template && { designMetadata: { source_template: template } }) }
  const content = { ...earlier, facts }
  const title = name || translations.t('website:untitledWebsite', 'Untitled Website')
  const design = await createWebsiteDesign(title, workspace_id, template ? await templateCalled(template) : undefined)
  if (!design) return null
  const giveUp = () => moveProjects([design.id], 'delete').catch(() => undefined)
  const saved = await saveDesign({ id: design.id, workspace_id, kind: 'website' }, writeWebsite(content))
  if (saved.outcome !== 'saved') {
    await giveUp()
    throw new Error('The pages of the website could not be stored')
  }
  const { data: linked } = await backendClient
    .from('websites')
    .update({ canvas_design_id: design.id })
    .eq('id', id)
    .is('canvas_design_id', null)
    .select('id')
    .throwOnError()
  if (linked.length > 0) return design
  await giveUp()
  const now = await findWebsite(id)
  return now?.canvas_design_id ? fetchDesignProject(now.canvas_design_id) : null
}

async function resolve(reference: string): Promise<Design | null> {
  const website = await findWebsite(reference)
  if (!website?.workspace_id) return null
  const { canvas_design_id } = website
  return canvas_design_id ? fetchDesignProject(canvas_design_id) : adoptWebsite(website)
}

let last: { reference: string; answer: Promise<Design | null> } | undefined

/** The project of a website that is named by its own id or its short one. Asked twice about the same site it makes one project. */
export function resolveWebsiteDesign(reference: string): Promise<Design | null> {
  if (last?.reference === reference) return last.answer
  const answer = resolve(reference)
  last = { reference, answer }
  // What failed is tried anew the next time.
  const forget = () => {
    if (last?.answer === answer) last = undefined
  }
  answer.then((design) => !design && forget(), forget)
  return answer
}

const readWebsiteProject = projectReader({
  kind: 'website',
  read: (project) => ({ content: websiteOf(project) }),
  readKept: (content: Website) => ({ content }),
})

/** The project of a website. Links may name the site in its place, and then lead to it. */
export async function readNamedWebsite(id: string): Promise<FoundProject<{ content: Website }> | null> {
  const found = await readWebsiteProject(id)
  if (found) return found
  const project = await resolveWebsiteDesign(id)
  return project ? { project } : readEarlierWebsite(id)
}
