import { queryOptions } from '@tanstack/react-query'
import { withFreshMedia } from '~/shared/drawing/media/withMediaAddresses'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import {
  buildTemplateElementPermissions,
  type LegacyElementPermissionRow,
  readTemplateRules,
} from '~/shared/drawing/permissions/legacyPermissions'
import type { PermissionMap } from '~/shared/drawing/permissions/atomicPermission'
import type { DesignRules } from '~/shared/drawing/permissions/designPermissions'
import { type DesignContent, type DesignMetadata, metadataOf, type StoredPage } from '~/shared/drawing/stored/design'
import { pagesOfReferences } from '~/shared/drawing/stored/legacySvgPages'
import { openDrawings } from '~/shared/drawing/stored/openDrawings'
import { pagesOf } from '~/shared/drawing/stored/pagesOf'
import { languageOfTag } from '~/packages/core/languages/formats'
import { languageFor } from '~/packages/core/languages/languageFor'
import { matchLanguage } from '~/packages/core/languages/matchLanguage'
import { readyWords } from '~/packages/core/templates/readyWords'
import { convertTemplateUnit } from './canvasTemplate'
import { readyTranslation, type TemplateTranslation, translatePages, withReadyFields } from './templateTranslation'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { readJson } from '~/packages/db/textStore'

/** What designs begin with that are made from a template. */
export type TemplateContent = {
  id: string
  name: string
  /** In which its texts are there besides its own, and the one in which they are here. */
  languages?: string[]
  language?: string
  /** Where it belongs; nothing for the catalogue. */
  workspaceId?: string
  /** None where what is stored cannot be read. */
  pages: DesignPage[]
  /** All that goes with the pages: rules, movements, linked texts. */
  designMetadata: DesignMetadata
  templatePermission?: PermissionMap
  templateDefaultElementPermissions?: PermissionMap
  templateElementPermissions?: DesignRules['element_permissions']
}

type Row = { width?: number | null; height?: number | null; unit?: string | null } & {
  name: string
  title_en: string | null
  scope: string
  workspace_id: string
} & Partial<
    Record<'permissions' | 'project_data' | 'pages' | 'content_storage_key' | 'parsed_data' | 'translations', Json>
  >

type Reading = {
  /** The rules alone, without the pages. */
  metadataOnly?: boolean
  /** Its texts in this language, if they are there; else as they were written. */
  language?: string
  signal?: AbortSignal
}

const pause = 300

/** Tries three times, with longer and longer pauses. */
export async function retryWithBackoff<Result>(
  step: () => Promise<Result>,
  attempts = 3,
  base = pause,
  signal?: AbortSignal,
): Promise<Result> {
  for (let tried = 1; ; tried++) {
    signal?.throwIfAborted()
    try {
      return await step()
    } catch (error) {
      if (tried >= attempts) throw error
    }
    await new Promise((resolve) => {
      const timer = setTimeout(resolve, base * 2 ** (tried - 1))
      signal?.addEventListener('abort', () => (clearTimeout(timer), resolve(undefined)), { once: true })
    })
  }
}

/** Pages in any of the forms in which rows have held them. */
function pagesIn(stored: Json | undefined, { width, height, unit }: Partial<Row> = {}): StoredPage[] {
  const read = typeof stored === 'string' ? readJson<Json>(stored) : stored
  const pages = Array.isArray(read) ? read : jsonObject(read ?? undefined).pages
  const usual = { width: convertTemplateUnit(width || 800, unit), height: convertTemplateUnit(height || 600, unit) }
  return Array.isArray(pages) ? pagesOfReferences(pages, usual) : []
}

/** Content from a file: pages, or the one drawing that the template is. */
async function fetchContentFromStorage(key: string): Promise<StoredPage[]> {
  const { data, error } = await backendClient.storage.from('design-content').download(key)
  if (error) throw error
  const content = (await data.text()).trimStart()
  if (!content.startsWith('<')) return pagesIn(content)
  return [{ id: crypto.randomUUID(), name: 'Page 1', width: 1080, height: 1080, elements: [], svg: content }]
}

/** What can be shown of stored pages. Drawings become elements on the way. */
async function readable(stored: StoredPage[], content: DesignContent): Promise<DesignPage[] | undefined> {
  if (!stored.length) return undefined
  const row = { id: '', name: '', workspace_id: '', updated_at: '' }
  const pages = await openDrawings(pagesOf({ ...row, content: { ...content, pages: stored } }), metadataOf(content))
  return pages.some(({ elements }) => elements.length) ? pages : undefined
}

/** Pages on which nothing lies yet, as in a template that was begun just now. */
const emptyPages = (stored: StoredPage[]): DesignPage[] =>
  stored.every(({ elements, svg }) => Array.isArray(elements) && !elements.length && !svg) ? stored : []

/** Another language needs more room, or less. */
async function inOtherWords(pages: DesignPage[], words: TemplateTranslation): Promise<DesignPage[]> {
  const [{ loadPageFonts }, { fitChangedTexts }] = await Promise.all([
    import('~/shared/drawing/page/loadPageFonts'),
    import('~/shared/drawing/settling/fitChangedTexts'),
  ])
  const translated = translatePages(pages, words)
  await loadPageFonts(translated)
  return fitChangedTexts(pages, translated).pages
}

/** What everybody has speaks all languages of the platform. */
export async function inReadyWords(name: string, pages: DesignPage[], wanted = 'en') {
  const language = languageFor(languageOfTag(wanted))
  if (language === 'en') return undefined
  const say = await readyWords(language)
  const words = readyTranslation(pages, say)
  const said = Object.keys(words).length > 0 ? await inOtherWords(pages, words) : pages
  return { language, name: say(name), pages: withReadyFields(said, say) }
}

/** The language of the page, unless that is English. */
const ofReader = () => [languageFor(languageOfTag(translations.language))].filter((language) => language !== 'en')

/** A template with its rules; undefined where there is none that this person may open. */
export async function fetchTemplateContent(
  id: string,
  { metadataOnly = false, language, signal }: Reading = {},
): Promise<TemplateContent | undefined> {
  const row = await retryWithBackoff(
    async () => {
      const columns = 'id, name, title_en, scope, workspace_id, permissions, project_data'
      const { data, error } = await backendClient
        .from('design_templates')
        .select(
          metadataOnly
            ? columns
            : `${columns}, pages, content_storage_key, parsed_data, width, height, unit, translations`,
        )
        .eq('id', id)
        .maybeSingle<Row>()
      // A broken link may hold what is no id at all.
      if (error && error.code !== '22P02') throw error
      return data
    },
    3,
    pause,
    signal,
  )
  if (!row) return undefined
  const own = jsonObject(row.permissions)
  const { legacyElementPermissions, ...known } = jsonObject(row.project_data)
  const designMetadata: DesignMetadata = {
    ...(Object.keys(own).length > 0 && { template_permission: readTemplateRules(own) }),
    ...known,
  }
  const content = { designMetadata }
  const key = row.content_storage_key
  const read = metadataOnly
    ? []
    : ((await readable(pagesIn(row.pages, row), content)) ??
      (typeof key === 'string' && key
        ? await readable(await retryWithBackoff(() => fetchContentFromStorage(key), 3, pause, signal), content)
        : undefined) ??
      (await readable(pagesIn(row.parsed_data), content)) ??
      (key || row.parsed_data ? [] : emptyPages(pagesIn(row.pages, row))))
  if (Array.isArray(legacyElementPermissions)) {
    const rows = legacyElementPermissions as LegacyElementPermissionRow[]
    const { svgElementIdMap, element_permissions } = designMetadata
    designMetadata.element_permissions = buildTemplateElementPermissions(
      read,
      rows,
      svgElementIdMap,
      element_permissions,
    )
  }
  const translated = jsonObject(row.translations)
  const stored = Object.keys(translated)
  const chosen = language ? matchLanguage([language], stored) : undefined
  const words = chosen && chosen in translated ? (translated[chosen] as TemplateTranslation) : undefined
  const name = row.title_en ?? row.name
  const ready = !words && row.scope === 'master' ? await inReadyWords(name, read, language) : undefined
  const pages = ready?.pages ?? (words && read.length > 0 ? await inOtherWords(read, words) : read)
  return {
    id,
    name: ready?.name ?? name,
    languages: row.scope === 'master' ? [...new Set([...stored, ...ofReader()])] : stored,
    language: ready?.language ?? (words && chosen),
    workspaceId: row.scope === 'master' ? undefined : row.workspace_id,
    pages: await withFreshMedia(pages, id),
    designMetadata,
    templatePermission: designMetadata.template_permission,
    templateDefaultElementPermissions: designMetadata.defaultElementPermissions,
    templateElementPermissions: designMetadata.element_permissions,
  }
}

/** The same under the name by which it is asked for where only the rules matter. */
export const fetchTemplatePermissions = fetchTemplateContent

export const templateContentQuery = (id: string, language?: string) =>
  queryOptions({
    queryKey: ['template-content', id, language],
    queryFn: async ({ signal }) => (await fetchTemplateContent(id, { language, signal })) ?? null,
    staleTime: 60_000,
    enabled: id !== '',
  })
