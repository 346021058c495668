import type { DesignPage } from '~/shared/drawing/page/designPage'
import { repairElementIds } from '~/shared/drawing/page/repairIds'

function normalizePage<Page extends DesignPage>(page: Page): Page {
  if (typeof page !== 'object' || page === null) return page
  const hasId = typeof page.id === 'string' && page.id !== ''
  const elements = Array.isArray(page.elements) ? repairElementIds(page.elements) : []
  if (hasId && elements === page.elements) return page
  return { ...page, id: hasId ? page.id : crypto.randomUUID(), elements }
}

/** Gives pages and elements what every reader relies on. Whatever is well formed stays the very same object. */
export function normalizePages<Page extends DesignPage>(pages: Page[]): Page[] {
  if (!Array.isArray(pages)) return pages
  const normal = pages.map(normalizePage)
  return normal.some((page, index) => page !== pages[index]) ? normal : pages
}
