import type { DesignPage } from '~/shared/drawing/page/designPage'
import { normalizePages } from '~/shared/drawing/stored/normalizePages'
import { laidPagesKey } from '~/modules/create/services/templates/laidPages'
import { type Beginning, templateBeginning } from '~/modules/create/services/templates/templateBeginning'
import { translations } from '~/packages/core/translations'
import { readJson, tabText } from '~/packages/db/textStore'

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

/**
 * What a new design begins with: the template that the address names, or pages that another page has laid ready. Without
 * pages it begins blank; undefined says that there is no such template.
 */
export async function firstPagesFor(search: URLSearchParams): Promise<Beginning | undefined> {
  const templateId = search.get('from') ?? search.get('from_template')
  if (templateId) return templateBeginning(templateId, search.get('lang') ?? translations.language)
  if (search.get('mode') !== 'template') return { pages: [] }
  const name = search.get('name')
  return { pages: takeLaidPages(), ...(name && { name }) }
}
