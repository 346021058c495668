import type { SupabaseClient } from '@supabase/supabase-js'
import type { Database } from '~/packages/db/database.types'
import { queryInBatches } from '~/packages/db/queryInBatches'

type Client = SupabaseClient<Database>
type Names = Map<string, string>

const languageOf = (tag: string) => tag.split('-')[0]!.toLowerCase()

/** Without an answer the names stay as they are. */
async function readNames(name: string, read: () => Promise<[id: string, name: string][]>): Promise<Names> {
  try {
    return new Map(await read())
  } catch (error) {
    console.warn(`[${name}] translation fetch failed`, error instanceof Error ? error.message : error)
    return new Map()
  }
}

/** Collections of templates under their names in the person's language; `name_en` keeps the first one. */
export async function overlayCollectionNames<Collection extends { id: string; name: string }>(
  client: Client,
  collections: Collection[],
  uiLanguage: string,
): Promise<(Collection & { name_en?: string })[]> {
  const lang = languageOf(uiLanguage)
  if (lang === 'en' || collections.length === 0) return collections
  const ids = collections.map(({ id }) => id)
  const names = await readNames('overlayCollectionNames', async () => {
    const { data } = await queryInBatches(ids, (some) =>
      client.from('collection_translations').select('collection_id, name').eq('lang', lang).in('collection_id', some),
    )
    return data.map((row) => [row.collection_id, row.name])
  })
  if (names.size === 0) return collections
  return collections.map((collection) => {
    const name = names.get(collection.id)
    return name ? { ...collection, name, name_en: collection.name } : collection
  })
}

export type CategoryNode = { id: string; name: string; children?: CategoryNode[] }

const idsOf = (nodes: CategoryNode[]): string[] => nodes.flatMap(({ id, children = [] }) => [id, ...idsOf(children)])

/** The same for categories and all that stands below them. `preserveOriginalIn` names a field for the English name. */
export async function overlayCategoryTreeNames<Node extends CategoryNode>(
  client: Client,
  tree: Node[],
  uiLanguage: string,
  { preserveOriginalIn }: { preserveOriginalIn?: string } = {},
): Promise<Node[]> {
  const lang = languageOf(uiLanguage)
  if (lang === 'en' || tree.length === 0) return tree
  const names = await readNames('overlayCategoryTreeNames', async () => {
    const { data } = await queryInBatches(idsOf(tree), (some) =>
      client
        .from('template_category_translations')
        .select('category_id, name')
        .eq('lang', lang)
        .in('category_id', some),
    )
    return data.map((row) => [row.category_id, row.name])
  })
  if (names.size === 0) return tree
  const translate = <Some extends CategoryNode>(node: Some): Some => ({
    ...node,
    ...(preserveOriginalIn && { [preserveOriginalIn]: node.name }),
    name: names.get(node.id) ?? node.name,
    ...(node.children && { children: node.children.map(translate) }),
  })
  return tree.map(translate)
}
