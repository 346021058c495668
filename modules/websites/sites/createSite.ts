import type { TemplateFillValues } from '~/modules/brand/services/templateFields/templateField'
import { baseStylesOf, blockStyles } from '~/modules/websites/content/siteStyles'
import { resolveWebsiteDesign } from '~/modules/websites/screen/resolveWebsiteDesign'
import { drawPagePicture } from '~/modules/create/services/builder/keepPagePicture'
import type { SiteCompany } from '~/shared/builder/useCompany'
import { fillTemplate, ownRulesOf, rootRule, variablesOf, withHsl } from '~/modules/websites/templates/brandedTemplate'
import { applyWebsiteFillValues } from '~/modules/websites/templates/websiteFields'
import { loadWebsiteTemplateHtml } from '~/modules/websites/templates/websiteTemplatesData'
import type { WebsiteTemplate } from '~/modules/websites/templates/websiteTemplates'
import { writeTexts } from '~/modules/websites/templates/writeTexts'
import { keepStops } from '~/packages/core/languages/keepLatin'
import { backendClient } from '~/packages/db/backendClient'
import { translations } from '~/packages/core/translations'

export type NewSite = {
  id: string
  workspaceId: string
  name: string
  subdomain: string
  /** The first page; without one the site begins empty. */
  template: WebsiteTemplate | undefined
  /** All there are, among which those of the further pages stand. */
  templates: WebsiteTemplate[]
  company: SiteCompany
  /** What the company does, for texts by AI; empty for those of the template. */
  about: string
  /** What somebody filled in of the first page. */
  fill?: TemplateFillValues
  agent?: { system_prompt: string | null; model: string | null } | null
}

type Step = { pageType: string; name: string; done: number; total: number }

async function pagesOf(site: NewSite, onStep: (step: Step) => void) {
  const { template, templates, company, about, agent, name } = site
  const home = translations.t('website:pages.home', 'Home')
  if (!template) return [{ title: home, slug: '/', html: '', css: baseStylesOf(company) }]
  const further = template.pages.flatMap(({ slug, title }) => {
    const found = templates.find((one) => one.slug === slug)
    return found ? [{ name: title, slug, template: found }] : []
  })
  const pages = [{ name: home, slug: '', template }, ...further]
  const named = { ...company, name: keepStops(name) }
  const first = await loadWebsiteTemplateHtml(template)
  const css = [
    baseStylesOf(company),
    blockStyles,
    rootRule(withHsl(variablesOf(first, company))),
    ownRulesOf(first),
  ].join('\n')
  const written: { title: string; slug: string; html: string; css: string }[] = []
  let hasAI = about !== ''
  for (const [done, page] of pages.entries()) {
    const pageType = page.slug || 'home'
    onStep({ pageType, name: page.name, done, total: pages.length })
    // oxlint-disable-next-line no-await-in-loop -- one page after the other is what the person reads along
    const html = fillTemplate(await loadWebsiteTemplateHtml(page.template), named, pages)
    const wish = { about, company: name, pageType, prompt: agent?.system_prompt, model: agent?.model }
    // A provider that fails leaves the words of the template.
    // oxlint-disable-next-line no-await-in-loop
    const own = hasAI ? await writeTexts(html, wish).catch(() => undefined) : undefined
    hasAI &&= own !== undefined
    const said = own ?? html
    const filled = done === 0 && site.fill ? applyWebsiteFillValues(said, site.fill).html : said
    written.push({ title: page.name, slug: page.slug || '/', html: filled, css })
  }
  return written
}

/** Makes a website with all its pages, and answers the project in which they are edited. */
export async function createSite(site: NewSite, onStep: (step: Step) => void): Promise<string> {
  const pages = await pagesOf(site, onStep)
  await backendClient
    .rpc('create_website', {
      p_id: site.id,
      p_workspace_id: site.workspaceId,
      p_name: site.name,
      p_subdomain: site.subdomain,
      p_template: site.template?.slug,
      p_pages: pages,
    })
    .throwOnError()
  const project = await resolveWebsiteDesign(site.id)
  if (!project) throw new Error('The website was made, but could not be opened')
  const [first] = pages
  // The lists show it at once, and nobody waits for that.
  if (first?.html) void drawPagePicture(project, { ...first, language: '' }).catch(() => null)
  return project.id
}
