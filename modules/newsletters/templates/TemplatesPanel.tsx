import { useQuery } from '@tanstack/react-query'
import { LayoutTemplate } from 'lucide-react'
import { useState } from 'react'
import { mailStyles } from '~/modules/newsletters/content/newsletter'
import { useNewsletter } from '~/modules/newsletters/screen/newsletterEditor'
import { useBuiltHistory } from '~/modules/create/services/builder/history/builtHistory'
import { useCompany } from '~/shared/builder/useCompany'
import { languageOfTag } from '~/packages/core/languages/formats'
import { markupSaid } from '~/packages/core/templates/readyTexts'
import { readyWords } from '~/packages/core/templates/readyWords'
import { text } from '~/packages/core/text'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { normalizePaletteColors, type Palette } from '~/modules/newsletters/colors/palettes'
import { RecolorPanel } from '~/modules/newsletters/colors/RecolorPanel'
import { cleanBuiltMarkup } from '~/shared/builder/cleanBuilt'
import { withTemplateMarks } from '~/shared/builder/samplesLeft'
import { countTemplateUse } from '~/shared/drawing/templates/countTemplateUse'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { Tabs } from '~/shared/ui/Tabs'
import { applyBrandPlaceholders } from './applyBrandPlaceholders'
import { MailTemplateTile } from './MailTemplateTile'
import { OwnTemplates } from './OwnTemplates'
import type { OfferedMail } from './ownTemplatesData'
import { TemplateConfirmDialog } from './TemplateConfirmDialog'

/** The markup of a template, wherever it lies. */
async function fetchEmailTemplateHtml(key: string): Promise<string> {
  const { data, error } = await backendClient.storage.from('website-projects').download(key)
  if (error) throw new Error(`Failed to download email template HTML (${key}): ${error.message}`)
  return data.text()
}

async function readTemplates(signal: AbortSignal) {
  const { data } = await backendClient
    .from('public_newsletter_templates')
    .select('id, name, category, html_content, content_storage_key, subject, preview_text, colors_used')
    .eq('status', 'published')
    .eq('is_public', true)
    .order('sort_order')
    .limit(100)
    .abortSignal(signal)
    .throwOnError()
  const say = await readyWords()
  const read = data.map(async (template) => {
    const { html_content: own, content_storage_key: key } = template
    // One that can't be read leaves the others to choose from.
    const html = own || (key ? await fetchEmailTemplateHtml(key).catch(tellUnread) : '')
    return {
      ...template,
      name: say(template.name ?? ''),
      category: say(template.category ?? ''),
      subject: say(template.subject ?? ''),
      preview_text: say(template.preview_text ?? ''),
      html: markupSaid(html, say),
    }
  })
  return (await Promise.all(read)).filter(({ html }) => html)
}

function tellUnread(error: unknown): string {
  console.warn('[useEmailTemplates]', error)
  return ''
}

type Template = Awaited<ReturnType<typeof readTemplates>>[number]

/** By category, in the order in which they come. */
function groupsOf(templates: Template[]) {
  const categoryOf = ({ category }: Template) => category?.trim() ?? ''
  const categories = [...new Set(templates.map(categoryOf))]
  return categories.map((category) => ({ category, group: templates.filter((one) => categoryOf(one) === category) }))
}

/** The colours of the templates, each set once. */
function palettesOf(templates: Template[]): Palette[] {
  const known = new Map<string, Palette>()
  for (const { name, colors_used } of templates) {
    const colors = [...new Set(normalizePaletteColors(colors_used))]
    if (colors.length > 1 && !known.has(colors.join())) known.set(colors.join(), { name: name ?? '', colors })
  }
  return [...known.values()]
}

const applied = text('newsletter:templates.applied', 'Template applied')
const patience = 3000
const sessionStorageKey = 'newsletter-template-confirmed'

/** Newsletters to begin with: those of the workspace, then all others in its look. */
export function TemplatesPanel() {
  const { t, i18n } = useTranslation('newsletter')
  const mail = useNewsletter()
  const company = useCompany()
  const workspaceId = useWorkspaceId()
  const { keep } = useBuiltHistory()
  const [wanted, setWanted] = useState<OfferedMail>()
  const [coming, setComing] = useState<string>()
  const [part, setPart] = useState<'templates' | 'colors'>('templates')
  const query = useQuery({
    queryKey: ['newsletter-templates', languageOfTag(i18n.language)],
    queryFn: ({ signal }) => readTemplates(signal),
    staleTime: 300_000,
  })
  const branded = ({ html, subject }: Template) => applyBrandPlaceholders(html, subject ?? '', company)

  const offered = (template: Template): OfferedMail => ({
    id: template.id ?? '',
    make(id) {
      const { html, subject } = branded({ ...template, html: withTemplateMarks(template.html) })
      const component = cleanBuiltMarkup(html)
      return {
        pages: [{ id, name: '', slug: '', component, styles: [], html: component }],
        styles: mailStyles,
        facts: { subject, previewText: template.preview_text ?? '' },
      }
    },
  })

  const apply = async ({ id, make }: OfferedMail) => {
    setWanted(undefined)
    setComing(id)
    // Without a connection the history waits, and undo leads back all the same.
    await Promise.race([keep(), new Promise((resolve) => setTimeout(resolve, patience))])
    setComing(undefined)
    const [page] = mail.content.get().pages
    mail.replace(applied, make(page?.id ?? 'mail'))
    if (id) countTemplateUse(id, workspaceId)
  }
  const choose = (template: OfferedMail) => {
    if (coming) return
    const isEmpty = mail.builder.get()?.getWrapper()?.components().length === 0
    if (isEmpty || sessionStorage.getItem(sessionStorageKey) === 'true') void apply(template)
    else setWanted(template)
  }
  const tabs = (
    <div className="shrink-0 px-4 pb-3">
      <Tabs
        variant="segmented"
        label={t('editor:panels.templates', 'Templates')}
        value={part}
        onChange={setPart}
        tabs={[
          { value: 'templates', label: t('editor:panels.templates', 'Templates') },
          { value: 'colors', label: t('colors.title', 'Colors') },
        ]}
      />
    </div>
  )
  if (part === 'colors')
    return (
      <>
        {tabs}
        <RecolorPanel templates={palettesOf(query.data ?? [])} />
      </>
    )
  return (
    <>
      {tabs}
      <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
        <OwnTemplates coming={coming} onChoose={choose} />
        <QueryView
          query={query}
          size="panel"
          errorTitle={t('templates.failed', 'The email templates could not be loaded')}
          empty={<EmptyState size="panel" icon={LayoutTemplate} title={t('templates.none', 'No templates yet')} />}
        >
          {(templates) => (
            <div className="grid gap-5">
              {groupsOf(templates).map(({ category, group }) => (
                <section key={category} className="grid gap-2">
                  {category && (
                    <h3 className="text-xs font-medium text-muted-foreground first-letter:uppercase">
                      {category.replaceAll(/[-_]/g, ' ')}
                    </h3>
                  )}
                  <ul className="grid grid-cols-2 gap-x-2.5 gap-y-4">
                    {group.map((template) => (
                      <MailTemplateTile
                        key={template.id}
                        name={template.name ?? ''}
                        html={branded(template).html}
                        isComing={coming === template.id}
                        onChoose={() => choose(offered(template))}
                      />
                    ))}
                  </ul>
                </section>
              ))}
            </div>
          )}
        </QueryView>
        <TemplateConfirmDialog
          open={wanted !== undefined}
          onClose={() => setWanted(undefined)}
          onConfirm={() => wanted && void apply(wanted)}
          title={t('templates.replace', 'Replace this email?')}
          description={t('templates.replaceText', 'The template takes the place of what is there. You can undo it.')}
          confirmLabel={t('templates.use', 'Use template')}
          sessionStorageKey={sessionStorageKey}
        />
      </div>
    </>
  )
}
