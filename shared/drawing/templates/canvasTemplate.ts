import { toPx } from '~/packages/core/documents/measurementUnit'
import { languageOfTag } from '~/packages/core/languages/formats'
import { readyWords } from '~/packages/core/templates/readyWords'
import { translations } from '~/packages/core/translations'
import type { Database } from '~/packages/db/database.types'

/** A template in a list. */
export type CanvasTemplate = {
  id: string
  name: string
  /** The names by which addresses and filters know the categories of the catalogue. */
  category: string
  rootCategory: string
  tags: string[] | null
  /** In pixels. */
  width: number
  height: number
  /** As its maker chose the size: 210 × 297 mm. */
  original: { width: number; height: number; unit: string }
  page_count: number
  thumbnail_url: string | null
  /** Belongs to the workspace, not to the catalogue. */
  isOwn: boolean
  /** Nobody but its author has it yet. */
  isDraft: boolean
  description?: string | null
  created_by?: string | null
  /** In which its texts are there besides its own. */
  languages?: string[]
}

type Found = Database['public']['Functions']['browse_templates']['Returns'][number]
type Row = Pick<Found, 'id' | 'facets'> & { [Field in keyof Found]?: Found[Field] | null }

/** A length as whole pixels; what is in pixels, or in a unit that nobody knows, stays as it is. */
export const convertTemplateUnit = (value: number, unit?: string | null): number => {
  const pixels = toPx(value, unit)
  return pixels === value ? value : Math.round(pixels)
}

function tagsOf(facets: Row['facets']): string[] | null {
  const tags = typeof facets === 'object' && facets !== null && 'tags' in facets ? facets.tags : null
  return Array.isArray(tags) ? tags.filter((tag) => typeof tag === 'string') : null
}

export function toCanvasTemplate(row: Row, untitled: string): CanvasTemplate {
  const original = { width: row.width || 800, height: row.height || 600, unit: row.unit || 'px' }
  return {
    id: row.id,
    name: row.title_en || row.name || untitled,
    category: row.category_slug ?? '',
    rootCategory: row.root_category_slug ?? '',
    tags: row.tags?.length ? row.tags : tagsOf(row.facets),
    width: convertTemplateUnit(original.width, original.unit),
    height: convertTemplateUnit(original.height, original.unit),
    original,
    page_count: row.page_count || 1,
    thumbnail_url: row.primary_thumbnail_ref || row.thumbnail_url || null,
    isOwn: row.scope === 'tenant',
    isDraft: row.status === 'draft',
    description: row.description,
    created_by: row.created_by,
    languages: row.languages ?? [],
  }
}

/** Templates as lists show them, and those that everybody has in the language of the reader. */
export async function canvasTemplates(rows: Row[]): Promise<CanvasTemplate[]> {
  const say = await readyWords()
  const untitled = translations.t('templates:untitled', 'Untitled')
  const language = languageOfTag(translations.language)
  return rows.map((row) => {
    const template = toCanvasTemplate(row, untitled)
    const { name, description, languages = [] } = template
    const said = template.isOwn ? name : say(name)
    return said === name
      ? template
      : { ...template, name: said, description: description && say(description), languages: [...languages, language] }
  })
}

/** Each template once: while others are added, a later page of the list can bring one again. */
export function distinctTemplates(templates: CanvasTemplate[]): CanvasTemplate[] {
  const seen = new Set<string>()
  return templates.filter(({ id, thumbnail_url, isOwn }) => {
    const names = isOwn || !thumbnail_url ? [id] : [id, thumbnail_url]
    if (names.some((name) => seen.has(name))) return false
    for (const name of names) seen.add(name)
    return true
  })
}
