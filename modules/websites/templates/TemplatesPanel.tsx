/*
 * Offers starter kits and single templates in the editor and writes the chosen one into the site.
 * Every choice loads its markup and ends in `applyTemplateHtml`, which either replaces the current
 * page or, when given a name, adds a page and links to it from the menus of the others. Applying a
 * kit puts its first page in place of the current one and notes the kit in the metadata of the
 * site; from that note the panel later finds the further pages of the kit to offer. `coming` holds
 * the slug of a template or the id of a kit while it loads, and drives the busy state of its
 * button.
 */
import { useQuery } from '@tanstack/react-query'
import type { Editor } from 'grapesjs'
import { Check, LayoutTemplate, Plus } from 'lucide-react'
import { useState } from 'react'
import { baseStyles, blockStyles } from '~/modules/websites/content/siteStyles'
import type { Website } from '~/modules/websites/content/website'
import { useWebsite } from '~/modules/websites/screen/websiteEditor'
import { TemplateThumbnail } from '~/modules/websites/sites/TemplateThumbnail'
import { reasonOf } from '~/shared/notices/reasonOf'
import { useCompany } from '~/shared/builder/useCompany'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { cleanBuiltMarkup } from '~/shared/builder/cleanBuilt'
import { slugFor } from '~/shared/builder/pages/builtPages'
import { countTemplateUse } from '~/shared/drawing/templates/countTemplateUse'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { fillTemplate, rootRule, variablesOf, withHsl } from './brandedTemplate'
import { withMenuLink } from './menuLinks'
import { groupWebsiteTemplates, type StarterKit, starterKits, type WebsiteTemplate } from './websiteTemplates'
import { loadWebsiteTemplateHtml, websiteTemplatesQuery } from './websiteTemplatesData'

const applied = text('sites:templates.applied', 'Template applied')
const added = text('sites:templates.pageAdded', 'Page added from a template')

/**
 * Styles are either CSS text or a list of stored rules; as one string both can be searched for a
 * marker.
 */
const textOfStyles = (styles: Website['styles']) => (typeof styles === 'string' ? styles : JSON.stringify(styles))

/** The rules that a page of a template needs. Those that the site has already stay: all its pages share them. */
function withStyles(site: Website, css: string, builder: Editor | undefined): Website['styles'] {
  const { styles } = site
  const known = textOfStyles(styles)
  // Each marker stands for a whole group of rules. Once a site has `--brand-primary`, the
  // variables of a later template are left out, so a new page takes on the colours of the site and
  // does not recolour the others.
  const missing = [
    known.includes('site-section') ? '' : blockStyles,
    known.includes('font-family') ? '' : baseStyles,
    known.includes('--brand-primary') ? '' : css,
  ].join('\n')
  // Three empty strings joined still give two line breaks, hence the trim.
  if (!missing.trim()) return styles
  if (typeof styles === 'string') return `${styles}\n${missing}`
  // Only the builder knows how it stores a rule.
  const made: object[] = []
  // Adds the rules outside the undo history of the builder, so that they do not become a step of
  // their own there.
  builder?.UndoManager.skip(() => made.push(...builder.Css.addRules(missing)))
  // The round trip through JSON turns the rule objects of the builder into plain data that can be
  // stored with the site.
  return [...styles, ...made.map((rule): Json => JSON.parse(JSON.stringify(rule)))]
}

type Further = {
  templates: WebsiteTemplate[]
  present: Website['pages']
  coming: string | undefined
  onAdd: (template: WebsiteTemplate) => void
}

/** The other pages of the starter kit that a site began with. */
function FurtherPages({ templates, present, coming, onAdd }: Further) {
  const { t } = useTranslation('sites')
  if (templates.length === 0) return null
  return (
    <ul className="grid gap-1 rounded-md bg-muted p-2">
      {templates.map((template) => {
        // Either match is enough: a page added here gets the name of its template, while its slug
        // may differ from that of the template where that one was taken.
        const isHere = present.some(({ name, slug }) => name === template.name || slug === template.slug)
        return (
          <li key={template.id} className="flex items-center gap-2 ps-1 text-sm">
            <span className="min-w-0 flex-1 truncate">{template.name}</span>
            <Button
              size="xs"
              icon={isHere ? Check : Plus}
              loading={coming === template.slug}
              disabled={isHere}
              onClick={() => onAdd(template)}
            >
              {isHere ? t('templates.here', 'Added') : t('templates.add', 'Add')}
            </Button>
          </li>
        )
      })}
    </ul>
  )
}

/** Pages to begin with, and sets of pages that belong together. */
export function TemplatesPanel() {
  const { t } = useTranslation('sites')
  const website = useWebsite()
  const company = useCompany()
  const workspaceId = useWorkspaceId()
  const templates = useQuery(websiteTemplatesQuery(workspaceId))
  const [coming, setComing] = useState<string>()
  const { facts: known, pages: present } = useObservable(website.content)
  // Written by `applyTemplateHtml` when a kit is applied; an id that no kit has leaves `kit`
  // undefined and the list of further pages empty.
  const begunWith = jsonObject(known.designMetadata).starter_kit
  const kit = starterKits.find(({ id }) => id === begunWith)
  const all = templates.data ?? []
  // Kits may name a page by slug or by id. `among` is for a list fetched within a handler, where
  // `all` still holds what the last render saw.
  const find = (id: string, among = all) => among.find((one) => one.slug === id || one.id === id)

  // A `name` means a new page; without one the current page is replaced. `begun` is given only
  // when a kit is applied.
  const applyTemplateHtml = (
    html: string,
    { id: templateId, slug: source, hasRules }: WebsiteTemplate,
    { name, begun }: { name?: string; begun?: StarterKit } = {},
  ) => {
    // Read here, after the markup has loaded, so that edits made during the wait are kept. The
    // page that is current now is the one replaced.
    const site = website.read()
    const current = site.pages.find(({ id }) => id === website.current.get())
    const isNew = name !== undefined
    const styles = withStyles(site, rootRule(withHsl(variablesOf(html, company))), website.builder.get())
    // A replaced page keeps its slug, and below its id and name, so links to it still lead there.
    const slug = isNew
      ? slugFor(
          name,
          site.pages.map((page) => page.slug),
        )
      : (current?.slug ?? '')
    // The new page has to be in this list already for its own menu to include it. `fillTemplate`
    // leaves out the first page and takes the next six: with three pages present, an empty menu
    // gets the second, the third and the new one.
    const links = isNew ? [...site.pages, { name, slug }] : site.pages
    const markup = cleanBuiltMarkup(fillTemplate(html, company, links))
    // The markup serves as component and as html alike. The page has no styles of its own, since
    // its rules went into those of the site.
    const page = {
      id: isNew ? crypto.randomUUID() : (current?.id ?? ''),
      name: name ?? current?.name ?? '',
      slug,
      component: markup,
      styles: [],
      html: markup,
    }
    // A new page goes last, and the others get a link to it where their menu has room.
    const pages = isNew
      ? [...site.pages.map((one) => withMenuLink(one, page)), page]
      : site.pages.map((one) => (one.id === page.id ? page : one))
    // Spreading a false or undefined value adds nothing, so a template without rules leaves an
    // earlier `source_template` as it was.
    const designMetadata = {
      ...jsonObject(site.facts.designMetadata),
      ...(hasRules && { source_template: source }),
      ...(begun && { starter_kit: begun.id }),
    }
    const facts = hasRules || begun ? { ...site.facts, designMetadata } : site.facts
    website.replace(isNew ? added : applied, { ...site, facts, styles, pages })
    // Only after the replacement does the site contain a page with this id.
    if (isNew) website.show(page.id)
    if (templateId) countTemplateUse(templateId, workspaceId)
  }
  // Without a name the template takes the place of the current page; `FurtherPages` passes one and
  // so adds a page.
  const use = async (template: WebsiteTemplate, name?: string) => {
    setComing(template.slug)
    try {
      applyTemplateHtml(await loadWebsiteTemplateHtml(template), template, { name })
    } catch (error) {
      showToast({
        kind: 'error',
        title: t('templates.failed', 'The template could not be used'),
        text: reasonOf(error),
      })
    } finally {
      setComing(undefined)
    }
  }
  const applyStarterKit = async (next: StarterKit) => {
    setComing(next.id)
    const name = t(next.name.key, next.name.english)
    try {
      const [first] = next.pageIds
      if (!first) throw new Error('Starter kit has no pages defined')
      // Somebody can press a kit before the templates are there, so they are fetched first. If
      // that brings nothing, `find` falls back to the empty `all` and the error below is thrown.
      const template = find(first, templates.data ?? (await templates.refetch()).data)
      if (!template)
        throw new Error(
          `Starter kit page "${first}" not found in templates. The template catalogue may still be loading — please try again.`,
        )
      applyTemplateHtml(await loadWebsiteTemplateHtml(template), template, { begun: next })
    } catch (error) {
      const values = { kitName: name, message: reasonOf(error, 'Unknown error') }
      const title = t(
        'common:websiteTemplatesPanel.loadStarterKitFailed',
        'Failed to load "{{kitName}}": {{message}}',
        values,
      )
      showToast({ kind: 'error', title })
    } finally {
      setComing(undefined)
    }
  }
  // The first page was applied with the kit itself. Ids without a template drop out, as flatMap
  // flattens the empty array.
  const further = (kit?.pageIds.slice(1) ?? []).flatMap((id) => find(id) ?? [])
  return (
    <div className="grid min-h-0 flex-1 content-start gap-5 overflow-y-auto px-4 pb-4">
      <section className="grid gap-2">
        <h3 className="text-sm font-medium">{t('templates.kits', 'Starter kits')}</h3>
        <div className="flex flex-wrap gap-2">
          {starterKits.map((one) => (
            <Button key={one.id} size="sm" loading={coming === one.id} onClick={() => applyStarterKit(one)}>
              {t(one.name.key, one.name.english)}
            </Button>
          ))}
        </div>
        <FurtherPages templates={further} present={present} coming={coming} onAdd={(one) => void use(one, one.name)} />
      </section>
      <QueryView
        query={templates}
        size="panel"
        errorTitle={t('new.noTemplates', 'The templates could not be loaded')}
        empty={<EmptyState size="panel" icon={LayoutTemplate} title={t('templates.none', 'No templates yet')} />}
      >
        {(found) => (
          <>
            {groupWebsiteTemplates(found).map(({ id, name, templates: shown }) => (
              <section key={id} className="grid gap-2">
                <h3 className="text-sm font-medium">{t(name.key, name.english)}</h3>
                <ul className="grid grid-cols-2 gap-x-2.5 gap-y-3">
                  {shown.map((template) => (
                    <li key={template.id}>
                      <button
                        type="button"
                        aria-busy={coming === template.slug}
                        onClick={() => void use(template)}
                        className="group grid w-full gap-1 text-start text-xs aria-busy:animate-skeleton"
                      >
                        <TemplateThumbnail
                          thumbnailUrl={template.thumbnail}
                          className="rounded-md border group-hover:border-primary"
                        />
                        {template.name}
                      </button>
                    </li>
                  ))}
                </ul>
              </section>
            ))}
          </>
        )}
      </QueryView>
    </div>
  )
}
