import { currentBrand } from '~/packages/core/brand/brandName'
import { lastSeenWorkspace } from '~/packages/core/workspace/lastSeenWorkspace'

export type SupportTicketContext = { brand: string; platform: string; editor_mode: string; design_id?: string }

/** In which editor, and on what, somebody works who reports something from there. */
export function supportTicketContext(address: URL = new URL(location.href)): SupportTicketContext {
  const query = address.searchParams
  const brand = currentBrand()
  return {
    brand,
    platform: lastSeenWorkspace()?.is_enterprise ? 'enterprise' : brand,
    editor_mode: query.get('product') || 'zorvex',
    // Documents and sheets are called by their id alone.
    design_id: query.get('design') ?? query.get('template') ?? query.get('id') ?? undefined,
  }
}
