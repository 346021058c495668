import type { DesignPage } from '~/modules/create/services/page/designPage'
import { normalizePages } from '~/modules/create/services/store/pages/normalizePages'
import type { DesignContent } from '~/modules/create/services/store/design'
import type { NewDesign } from '~/modules/create/services/createDesignProject'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'
import { readJson, tabText } from '~/packages/db/textStore'

type Beginning = Pick<NewDesign, 'designMetadata' | 'book_type'> & { name?: string; pages: DesignPage[] }

/** Where another page lays pages ready, and where they stay for a reload. */
const laidReady = 'design-studio-template-pages'
const taken = 'design-studio-template'

function takeLaidPages(): DesignPage[] {
  const pages = tabText.get(laidReady)
  if (pages) {
    tabText.set(taken, pages)
    tabText.remove(laidReady)
  }
  const read = readJson<DesignPage[]>(tabText.get(taken))
  return Array.isArray(read) ? normalizePages(read) : []
}

async function storedPages(key: string | null): Promise<DesignPage[]> {
  if (!key) return []
  const { data, error } = await backendClient.storage.from('design-content').download(key)
  if (error) throw error
  return readJson<DesignContent>(await data.text())?.pages ?? []
}

/** The rules of a template go with its pages. */
async function readTemplate(id: string): Promise<Beginning | undefined> {
  const { data, error } = await backendClient
    .from('design_templates')
    .select('name, title_en, pages, content_storage_key, permissions')
    .eq('id', id)
    .maybeSingle()
  // A broken link may hold what is no id at all.
  if (error && error.code !== '22P02') throw error
  if (!data) return undefined
  const own = Array.isArray(data.pages) ? (data.pages as DesignPage[]) : []
  const pages = normalizePages(own.length > 0 ? own : await storedPages(data.content_storage_key))
  const rules = jsonObject(data.permissions)
  const name = data.title_en ?? data.name
  if (Object.keys(rules).length === 0) return { name, pages }
  return { name, pages, book_type: 'restricted_design', designMetadata: { template_permission: rules } }
}

/**
 * What a new design begins with: the template that the address names, or pages that another page has laid ready. Without
 * pages it begins blank; undefined says that there is no such template.
 */
export async function firstPagesFor(search: URLSearchParams): Promise<Beginning | undefined> {
  const templateId = search.get('from') ?? search.get('from_template')
  if (templateId) return readTemplate(templateId)
  return { pages: search.get('mode') === 'template' ? takeLaidPages() : [] }
}
