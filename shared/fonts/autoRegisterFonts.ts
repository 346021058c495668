import { canonicalFamilyKey, withoutTag } from '~/packages/core/documents/fontNames'
import { documentFonts, fontStylesheet } from '~/packages/core/documents/webFonts'
import { backendClient } from '~/packages/db/backendClient'
import { missingFonts } from './fontLoading'

/** What every page has, or every device in its own way. */
const neverListed = new Set(
  ['golos text', 'funnel display', 'serif', 'sans-serif', 'monospace', 'cursive', 'fantasy', 'system-ui'].concat(
    'inherit',
  ),
)
const keyOf = (family: string) => (family.split(',')[0] ?? '').replace(/["']/g, '').trim().toLowerCase()
const named = (family: string) => `'${family.replace(/[\\']/g, '\\$&')}', sans-serif`

/** An old name for one form of a typeface is no typeface of its own, and one that nobody has is of no use to others. */
function isListable(family: string): boolean {
  const key = keyOf(family)
  const isOldName =
    /[-+]/.test(family) && documentFonts.some((one) => canonicalFamilyKey(one) === canonicalFamilyKey(family))
  // Of one that came in a file only the pages have it.
  if (withoutTag(family) !== family) return false
  return key !== '' && !neverListed.has(key) && !missingFonts.get().has(family.trim()) && !isOldName
}

/** Adds the typefaces that a design uses to the list of the workspace, each once. Nobody hears of it when that fails. */
export async function autoRegisterFonts(families: Iterable<string>, workspaceId: string): Promise<void> {
  const wanted = [...families].filter(isListable)
  if (wanted.length === 0 || !workspaceId) return
  const { data } = await backendClient
    .from('workspace_fonts')
    .select('font_name, sort_order')
    .eq('workspace_id', workspaceId)
  const known = new Set(data?.map(({ font_name }) => keyOf(font_name)))
  let order = Math.max(-1, ...(data ?? []).map(({ sort_order }) => sort_order ?? -1)) + 1
  const rows = wanted.flatMap((font_name) => {
    const key = keyOf(font_name)
    if (known.has(key)) return []
    known.add(key)
    const served = documentFonts.find((one) => one.toLowerCase() === key)
    return [
      {
        workspace_id: workspaceId,
        font_name,
        font_family: named(served ?? font_name),
        category: 'sans-serif',
        google_font_url: served ? fontStylesheet(served) : fontStylesheet(font_name, 'wght@400;500;600;700'),
        sort_order: order++,
      },
    ]
  })
  if (rows.length === 0) return
  const { error } = await backendClient
    .from('workspace_fonts')
    .upsert(rows, { onConflict: 'workspace_id,font_name', ignoreDuplicates: true })
  if (error) console.warn('[autoRegisterFonts] Failed to register fonts:', error)
}
