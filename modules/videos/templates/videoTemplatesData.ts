/*
 * Reads video templates and their categories from the backend, opens a single template, and
 * deletes one. The list query turns rows into cards without their contents, so openVideoTemplate
 * has to fetch a template by id before a film can be made from it. Rows are treated as unknown
 * data: small helpers check or replace the values on the way to a card. The queries wait until a
 * workspace id is known, and count as fresh for a minute.
 */
import { queryOptions } from '@tanstack/react-query'
import { emptyFilm, type VideoProject } from '~/modules/videos/model/film'
import type { VideoTemplateRestrictions } from '~/packages/core/templates/rules/filmRules'
import { filmOfSlides, isSlidesProject } from '~/modules/videos/model/storedSlides'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { omnarFetch } from '~/packages/db/omnarFetch'
import type { VideoTemplate } from './videoTemplates'

/**
 * Nothing but the id is taken for granted; other fields may be absent or of another type.
 */
type Row = Partial<Record<string, unknown>> & { id: string }

/**
 * The contents are left out on purpose of the list, as they are read when a template is opened.
 */
const columns =
  'id, workspace_id, scope, name, title_en, description, category, tags, aspect_ratio, width, height, duration_ms, thumbnail_url, status, created_at'

const words = (value: unknown) => (typeof value === 'string' ? value : '')
/**
 * Null, text that is no number, and also 0 give the usual value.
 */
const numberOr = (value: unknown, usual: number) => Number(value) || usual

/**
 * Greatest common divisor by Euclid's method: 1920 and 1080 go through 1080 and 840, 840 and 240,
 * 240 and 120, to 120.
 */
const divisorOf = (one: number, other: number): number => (other === 0 ? one : divisorOf(other, one % other))

function shapeOf(width: number, height: number): string {
  // With 1920 and 1080 the divisor is 120, which gives "16:9". If both sides round to 0 the
  // divisor would be 0 too, so 1 takes its place.
  const divisor = divisorOf(Math.round(width), Math.round(height)) || 1
  return `${Math.round(width / divisor)}:${Math.round(height / divisor)}`
}

/**
 * Any status other than 'draft' counts as published. A row of scope 'master' gets no workspace_id,
 * and that absence is what limits its menu to using it.
 */
export function toVideoTemplateCard(row: Row): VideoTemplate {
  const [width, height] = [numberOr(row.width, 1920), numberOr(row.height, 1080)]
  return {
    id: row.id,
    name: words(row.title_en) || words(row.name),
    description: words(row.description),
    category: words(row.category),
    tags: Array.isArray(row.tags) ? row.tags.filter((tag) => typeof tag === 'string') : [],
    aspect_ratio: words(row.aspect_ratio) || shapeOf(width, height),
    resolution_width: width,
    resolution_height: height,
    duration_ms: numberOr(row.duration_ms, 0),
    thumbnail_url: words(row.thumbnail_url) || null,
    project_data: null,
    sort_order: 0,
    created_at: words(row.created_at),
    status: row.status === 'draft' ? 'draft' : 'published',
    ...(row.scope !== 'master' && { workspace_id: words(row.workspace_id) }),
  }
}

/** Those of a workspace with the drafts, or those that everybody has. */
export const videoTemplatesQuery = (workspaceId: string, tab: 'stock' | 'brand') =>
  queryOptions({
    queryKey: ['templates', workspaceId, 'video', tab],
    queryFn: async ({ signal }) => {
      // Without a workspace id the stock tab asks for what isn't tied to one; undefined leaves the
      // parameter out of the request.
      const p_workspace_id = tab === 'brand' ? workspaceId : undefined
      const rows = backendClient
        .rpc('templates_in_sight', { p_kind: 'video', p_workspace_id }, { get: true })
        .select(columns)
      // The brand tab is narrowed once more to rows that belong to this workspace. Both tabs take
      // the newest 200 at most.
      const { data } = await (tab === 'brand' ? rows.eq('scope', 'tenant').eq('workspace_id', workspaceId) : rows)
        .order('created_at', { ascending: false })
        .limit(200)
        .abortSignal(signal)
        .throwOnError()
      // What stands in the catalogue is changed where it was made.
      return data.map((row) => toVideoTemplateCard(tab === 'brand' ? row : { ...row, scope: 'master' }))
    },
    enabled: workspaceId !== '',
    staleTime: 60_000,
  })

/**
 * Compared in lower case, so "Video" matches as well.
 */
const kindsOfVideo = new Set(['video', 'videos', 'film'])

/** Categories and collections in which a workspace keeps templates: those for films, or all where none are. */
export const videoTemplateTaxonomyQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['video-template-taxonomy', workspaceId],
    queryFn: async ({ signal }) => {
      const inOrder = { ascending: true }
      // Both reads start together, and a failure of either fails the whole query.
      const [{ data: all }, { data: collections }] = await Promise.all([
        backendClient
          .from('workspace_template_categories')
          .select('id, name, parent_id, project_type, sort_order')
          .eq('workspace_id', workspaceId)
          .order('sort_order', inOrder)
          .order('name', inOrder)
          .abortSignal(signal)
          .throwOnError(),
        backendClient
          .from('workspace_template_collections')
          .select('id, name, category_id, sort_order')
          .eq('workspace_id', workspaceId)
          .order('sort_order', inOrder)
          .order('name', inOrder)
          .abortSignal(signal)
          .throwOnError(),
      ])
      // A category without a project_type becomes an empty string here and doesn't count as one
      // for films.
      const own = all.filter(({ project_type }) => kindsOfVideo.has((project_type ?? '').toLowerCase()))
      // If no category is marked for films, all are given back rather than an empty list.
      // Collections aren't filtered by kind.
      return { categories: own.length > 0 ? own : all, collections }
    },
    enabled: workspaceId !== '',
    staleTime: 60_000,
  })

type Opened = { project: VideoProject; name: string; restrictions?: VideoTemplateRestrictions }

/** A template with all that it holds. */
export async function openVideoTemplate(id: string): Promise<Opened> {
  // maybeSingle gives null when no row matches, so a missing template and a failed request end in
  // the same message below.
  const { data, error } = await backendClient
    .from('video_templates')
    .select('name, title_en, project_data, parsed_data, permissions')
    .eq('id', id)
    .maybeSingle<Row>()
  const failed = translations.t('videos:templates.failedToOpenTemplate', 'Failed to open template')
  if (error || !data) throw new Error(failed)
  const name = words(data.name) || words(data.title_en)
  const restrictions = data.permissions as VideoTemplateRestrictions | null
  // Permissions without defaults are dropped. The caller then sees no restrictions at all, and its
  // video and image clips all become slots.
  const rules = restrictions?.defaults ? { restrictions } : {}
  // The first content that can be read wins, project_data before parsed_data. Slides are converted
  // to a film; anything else needs an array of tracks. In both cases emptyFilm supplies the fields
  // that the stored content lacks.
  for (const content of [data.project_data, data.parsed_data]) {
    if (isSlidesProject(content))
      return { project: filmOfSlides({ ...emptyFilm(id, name), ...content }), name, ...rules }
    if (typeof content === 'object' && content && 'tracks' in content && Array.isArray(content.tracks))
      return { project: { ...emptyFilm(id, name), ...(content as VideoProject) }, name, ...rules }
  }
  throw new Error(translations.t('videos:templates.noProject', 'Template content is not a video project'))
}

/** Into the bin, from where it can be brought back for thirty days. */
export async function deleteVideoTemplate({ id, workspace_id = '' }: VideoTemplate): Promise<void> {
  const answer = await omnarFetch(`templates-api?${new URLSearchParams({ id, tenant_id: workspace_id })}`, {
    method: 'DELETE',
  })
  if (answer.ok) return
  // An answer that isn't JSON becomes an empty object, so that the general message is shown
  // instead of a parsing error.
  const { error } = (await answer.json().catch(() => ({}))) as { error?: string }
  throw new Error(error ?? translations.t('videos:templates.failedToDelete', 'Failed to delete template'))
}
