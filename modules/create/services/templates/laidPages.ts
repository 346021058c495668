import { tabText } from '~/packages/db/textStore'
import type { DesignPage } from '~/shared/drawing/page/designPage'

/** Where pages that are in no template wait for the editor, which then begins a design with them. */
export const laidPagesKey = 'design-studio-template-pages'

type Laid = { id: string; name: string; unit: string; pages: DesignPage[] }

/** The address at which a new design begins with these pages; undefined where the browser can't hold them. */
export function layPages({ id, name, unit, pages }: Laid): string | undefined {
  if (!tabText.set(laidPagesKey, JSON.stringify(pages))) return undefined
  return `/create/editor?${new URLSearchParams({ mode: 'template', new: id, name, unit }).toString()}`
}
