import type { DesignPage } from '~/shared/drawing/page/designPage'
import { normalizePages } from '~/shared/drawing/stored/normalizePages'
import type { NewDesign } from '~/modules/create/services/createDesignProject'
import { laidPagesKey } from '~/modules/create/services/templates/laidPages'
import { hasRules } from '~/shared/drawing/permissions/designPermissions'
import { fetchTemplateContent } from '~/shared/drawing/templates/templateContent'
import { backendClient } from '~/packages/db/backendClient'
import { translations } from '~/packages/core/translations'
import { readJson, tabText } from '~/packages/db/textStore'

type Beginning = Pick<NewDesign, 'designMetadata' | 'book_type' | 'source_template_id'> & {
  name?: string
  pages: DesignPage[]
  /** Where the template belongs; nothing for those that everybody has. */
  workspaceId?: string
}

/** Where pages that another page has laid ready stay for a reload. */
const taken = 'design-studio-template'

function takeLaidPages(): DesignPage[] {
  const pages = tabText.get(laidPagesKey)
  if (pages) {
    tabText.set(taken, pages)
    tabText.remove(laidPagesKey)
  }
  const read = readJson<DesignPage[]>(tabText.get(taken))
  return Array.isArray(read) ? normalizePages(read) : []
}

/** The rules of a template go with its pages, and so does all else that belongs to them. */
async function readTemplate(id: string, wanted: string): Promise<Beginning | undefined> {
  const template = await fetchTemplateContent(id, { language: wanted })
  if (!template) return undefined
  const { name, pages, language: source_template_language, workspaceId, designMetadata } = template
  const { data: catalogue } = workspaceId
    ? await backendClient.rpc('catalogue_workspace').throwOnError()
    : { data: undefined }
  return {
    name,
    pages,
    workspaceId: workspaceId === catalogue ? undefined : workspaceId,
    source_template_id: id,
    book_type: hasRules(designMetadata) ? 'restricted_design' : undefined,
    designMetadata: {
      ...designMetadata,
      source_template_id: id,
      source_template_name: name,
      ...(source_template_language && { source_template_language }),
    },
  }
}

/**
 * What a new design begins with: the template that the address names, or pages that another page has laid ready. Without
 * pages it begins blank; undefined says that there is no such template.
 */
export async function firstPagesFor(search: URLSearchParams): Promise<Beginning | undefined> {
  const templateId = search.get('from') ?? search.get('from_template')
  if (templateId) return readTemplate(templateId, search.get('lang') ?? translations.language)
  if (search.get('mode') !== 'template') return { pages: [] }
  const name = search.get('name')
  return { pages: takeLaidPages(), ...(name && { name }) }
}
