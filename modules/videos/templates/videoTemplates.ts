import type { VideoProject } from '~/modules/videos/model/film'
import type { SlidesProject } from '~/modules/videos/model/storedSlides'
import { translations } from '~/packages/core/translations'
import { callFunction } from '~/packages/db/callFunction'
import { builtInVideoTemplates, type BuiltInVideoTemplate, type TemplateCategoryName } from './builtInVideoTemplates'
import { buildTemplateFilm, type ResolvedClipMedia } from './templateFilm'

/** A card of the panel. */
export type VideoTemplate = {
  id: string
  name: string
  description: string
  /** Of the catalogue its name; of a workspace the id of a collection, or the name of a category. */
  category: string
  categoryLabel?: string
  tags: string[]
  aspect_ratio: string
  resolution_width: number
  resolution_height: number
  duration_ms: number
  thumbnail_url: string | null
  /** Read when the template is opened, except of those that come with the editor. */
  project_data: VideoProject | SlidesProject | null
  sort_order: number
  created_at: string
  status: 'published' | 'draft'
  workspace_id?: string
}

const [shortest, longest] = [6, 90]

type Found = { src: string; thumbnail: string; duration: number }

/** A stock film for a place of a template; null where none fits, or nobody answers. */
export async function resolveStockClipVideo(query: string): Promise<Found | null> {
  try {
    const { videos } = await callFunction('pexels-video-search', { query, page: 1, per_page: 12 })
    for (const { image, duration = 0, video_files: files } of videos) {
      if (!image || duration < shortest || duration > longest) continue
      const ofQuality = (wanted: string) =>
        files.find(({ quality, file_type }) => quality === wanted && file_type === 'video/mp4')
      const src = (ofQuality('hd') ?? ofQuality('sd'))?.link
      if (src) return { src, thumbnail: image, duration }
    }
  } catch (error) {
    console.warn('[videos] No stock film for a template:', error)
  }
  return null
}

const withoutStock = ({ clips }: BuiltInVideoTemplate): ResolvedClipMedia[] =>
  clips.map(({ fallbackSrc, fallbackDuration }) => ({
    src: fallbackSrc,
    thumbnail: '',
    durationMs: fallbackDuration,
  }))

/** A built-in template with stock films in its places, as far as there are any. */
export async function resolveBuiltInTemplate(
  template: BuiltInVideoTemplate,
): Promise<{ project: VideoProject; thumbnail: string | null }> {
  const plain = withoutStock(template)
  const found = await Promise.all(template.clips.map(({ pexelsQuery }) => resolveStockClipVideo(pexelsQuery)))
  const media = plain.map((drawn, index): ResolvedClipMedia => {
    const film = found[index]
    const { duration = 0 } = template.clips[index] ?? {}
    return film
      ? { src: film.src, thumbnail: film.thumbnail, durationMs: Math.max(duration, film.duration * 1000) }
      : drawn
  })
  return {
    project: buildTemplateFilm(template, media),
    thumbnail: media.find(({ thumbnail }) => thumbnail)?.thumbnail ?? null,
  }
}

/** Those that come with the editor, with their drawn films: stock is looked for once one is opened. */
export function listBuiltInVideoTemplates(category?: string): VideoTemplate[] {
  const { t } = translations
  return builtInVideoTemplates
    .filter((template) => !category || template.category === category)
    .map((template, index) => ({
      id: `local-${index}`,
      name: t(template.name.key, template.name.english),
      description: t(template.description.key, template.description.english),
      category: template.category,
      categoryLabel: template.category,
      tags: template.tags,
      aspect_ratio: template.aspect_ratio,
      resolution_width: template.resolution.width,
      resolution_height: template.resolution.height,
      duration_ms: template.duration,
      thumbnail_url: template.thumbnailUrl ?? null,
      project_data: buildTemplateFilm(template, withoutStock(template)),
      sort_order: template.sort_order,
      created_at: '2026-01-01T00:00:00.000Z',
      status: 'published' as const,
    }))
    .toSorted((first, second) => first.sort_order - second.sort_order)
}

export const builtInOf = ({ sort_order }: VideoTemplate): BuiltInVideoTemplate | undefined =>
  builtInVideoTemplates[sort_order]

export type { TemplateCategoryName }
