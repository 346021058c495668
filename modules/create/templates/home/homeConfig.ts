import { type JsonObject, jsonObject, jsonText } from '~/packages/db/jsonObject'

/** What the first view of the templates is made of, in the order in which it stands where nobody chose another one. */
export const homeBlocks = [
  'most_used',
  'featured_collections',
  'collection_carousels',
  'newest',
  'company_brand',
  'personal_brand',
  'overview',
] as const
export type HomeBlock = (typeof homeBlocks)[number]

export const homeMetrics = [
  'projects_created',
  'templates_used',
  'total_templates',
  'draft_count',
  'most_used',
] as const
export type HomeMetric = (typeof homeMetrics)[number]

export type FeaturedCollection = {
  collection_id: string
  custom_title: string | null
  custom_thumbnail: string | null
  sort: number
}

type Block = { enabled: boolean }

export type TemplateHomeConfig = {
  hero: { thumbnail_url: string | null; video_url: string | null }
  most_used: Block
  newest: Block
  /** Without any all collections show. */
  featured_collections: Block & { items: FeaturedCollection[] }
  /** Each with its templates in a row. */
  collection_carousels: Block & { carousels: { collection_id: string }[] }
  company_brand: Block
  personal_brand: Block
  overview: Block & { admin_metrics: HomeMetric[]; member_metrics: HomeMetric[] }
  /** May name blocks that this version does not know. */
  block_order: string[]
}

export const defaultHome: TemplateHomeConfig = {
  hero: { thumbnail_url: null, video_url: null },
  most_used: { enabled: true },
  newest: { enabled: true },
  featured_collections: { enabled: true, items: [] },
  collection_carousels: { enabled: false, carousels: [] },
  company_brand: { enabled: true },
  personal_brand: { enabled: true },
  overview: {
    enabled: true,
    admin_metrics: [...homeMetrics],
    member_metrics: ['projects_created', 'total_templates', 'most_used'],
  },
  block_order: [...homeBlocks],
}

/** Every block has a place: what a stored order lacks comes after the nearest one that usually stands before it. */
export function mergeBlockOrder<Config extends Pick<TemplateHomeConfig, 'block_order'>>(config: Config): Config {
  const order = [...config.block_order]
  for (const [at, block] of homeBlocks.entries()) {
    if (order.includes(block)) continue
    const before = homeBlocks.slice(0, at).findLast((one) => order.includes(one))
    order.splice(before ? order.indexOf(before) + 1 : order.length, 0, block)
  }
  return { ...config, block_order: order }
}

const isBlock = (name: string): name is HomeBlock => homeBlocks.some((block) => block === name)
/** The blocks that this version knows, in their order. */
export const knownBlocks = ({ block_order }: TemplateHomeConfig): HomeBlock[] => block_order.filter(isBlock)
export const shownBlocks = (config: TemplateHomeConfig): HomeBlock[] =>
  knownBlocks(config).filter((block) => config[block].enabled)

const listOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : [])
const recordsOf = (value: unknown): JsonObject[] => listOf(value).map((one) => jsonObject(one as JsonObject))

/** A stored arrangement, with the usual one in the place of what it does not say. */
export function homeConfigOf(stored: JsonObject): TemplateHomeConfig {
  const hero = jsonObject(stored.hero)
  const { featured_collections: featured, collection_carousels: carousels, overview } = stored
  const enabled = (block: HomeBlock) => {
    const { enabled: isOn } = jsonObject(stored[block])
    return typeof isOn === 'boolean' ? isOn : defaultHome[block].enabled
  }
  const metrics = (name: 'admin_metrics' | 'member_metrics') => {
    const chosen = jsonObject(overview)[name]
    return Array.isArray(chosen) ? homeMetrics.filter((one) => chosen.includes(one)) : defaultHome.overview[name]
  }
  return mergeBlockOrder({
    hero: { thumbnail_url: jsonText(hero.thumbnail_url) || null, video_url: jsonText(hero.video_url) || null },
    most_used: { enabled: enabled('most_used') },
    newest: { enabled: enabled('newest') },
    featured_collections: {
      enabled: enabled('featured_collections'),
      items: recordsOf(jsonObject(featured).items)
        .map((item, at) => ({
          collection_id: jsonText(item.collection_id),
          custom_title: jsonText(item.custom_title) || null,
          custom_thumbnail: jsonText(item.custom_thumbnail) || null,
          sort: typeof item.sort === 'number' ? item.sort : at,
        }))
        .toSorted((a, b) => a.sort - b.sort),
    },
    collection_carousels: {
      enabled: enabled('collection_carousels'),
      carousels: recordsOf(jsonObject(carousels).carousels).map((one) => ({
        collection_id: jsonText(one.collection_id),
      })),
    },
    company_brand: { enabled: enabled('company_brand') },
    personal_brand: { enabled: enabled('personal_brand') },
    overview: {
      enabled: enabled('overview'),
      admin_metrics: metrics('admin_metrics'),
      member_metrics: metrics('member_metrics'),
    },
    block_order: listOf(stored.block_order).filter((one) => typeof one === 'string'),
  })
}
