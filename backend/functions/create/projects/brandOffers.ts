import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import type { DesignAnswers } from '~/packages/core/templates/rules/designParts'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import type { Json } from '~/packages/db/database.types'
import { blocksOf, plainTextOf } from '~/packages/core/brand/savedText'

type Saved = { name: string; data: Json; file_url: string | null }
type Asset = Saved & { places: string[] }

/** With all folders around the one in which it lies. */
const assets = `
  with recursive around as (
    select id, id as place, parent_id from brand_hub_folders where workspace_id = $1
    union select a.id, f.id, f.parent_id from around a join brand_hub_folders f on f.id = a.parent_id)
  select name, data, file_url, array(select place::text from around where id = folder_id) as places
  from brand_hub_assets where workspace_id = $1 and coalesce(asset_class, '') not in ('color', 'font')`

/** In every form in which a design may show it. */
export function formsOf({ name, data, file_url }: Saved): string[] {
  const { storageKey, embed_url, text, text_content, content } = jsonObject(data)
  const paragraphs = plainTextOf(blocksOf(content))
  return [name, file_url, storageKey, embed_url, text, text_content, content, data, paragraphs].flatMap(
    (form) => jsonText(form ?? undefined).trim() || [],
  )
}

/** Tells what lies in folders of the brand, for designs whose template lets people choose from there. */
export async function brandOffers(
  { asService }: FunctionCall,
  workspaceId: string,
  content: string,
): Promise<DesignAnswers['isOfBrand']> {
  if (!content.includes('"library_folder"')) return undefined
  const rows = await asService((sql) => sql.query<Asset>(assets, [workspaceId]))
  const places = new Map<string, Set<string>>()
  for (const asset of rows)
    for (const form of formsOf(asset)) places.set(form, new Set([...(places.get(form) ?? []), ...asset.places]))
  return (shown, folders) => {
    const known = places.get(shown) ?? places.get(shown.split('?')[0] ?? '')
    return !!known && (folders.length === 0 || folders.includes('all') || folders.some((id) => known.has(id)))
  }
}
