import { queryOptions } from '@tanstack/react-query'
import { languageOfTag } from '~/packages/core/languages/formats'
import { markupSaid } from '~/packages/core/templates/readyTexts'
import { readyWords } from '~/packages/core/templates/readyWords'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { withTemplateMarks } from '~/shared/builder/samplesLeft'
import { fetchProjectHtml } from './storedTemplate'
import { listedInWords, toWebsiteTemplate, type WebsiteTemplate } from './websiteTemplates'

const columns =
  'id, slug, name, description, category, subcategory, content_storage_key, html_content, thumbnail_url, colors_used, pages, permissions'
const lifetime = 10 * 60_000
const mostKept = 50
const kept = new Map<string, { html: string; timestamp: number }>()

/** The markup of a template that lies in a file. */
export async function fetchWebsiteTemplateHtml(key: string): Promise<string> {
  const known = kept.get(key)
  if (known && Date.now() - known.timestamp < lifetime) return known.html
  const { data, error } = await backendClient.storage.from('website-projects').download(key)
  if (error) throw new Error(`Failed to download template HTML (${key}): ${error.message}`)
  if (!data) throw new Error(`No data returned for template HTML (${key})`)
  const html = await data.text()
  for (const old of [...kept.keys()].slice(0, Math.max(kept.size - mostKept + 1, 0))) kept.delete(old)
  kept.set(key, { html, timestamp: Date.now() })
  return html
}

/** The words of the catalogue are samples, in the language of whoever makes a page of them. Those that the workspace has written stay. */
export async function loadWebsiteTemplateHtml(template: WebsiteTemplate): Promise<string> {
  const { name, contentStorageKey, html, origin } = template
  const found = contentStorageKey
    ? await fetchWebsiteTemplateHtml(contentStorageKey).catch(async (error: unknown) => {
        // Those that were saved in the editor are projects, and lie with these.
        const saved = await fetchProjectHtml(contentStorageKey)
        if (saved === null) throw error
        return saved
      })
    : html
  if (found?.trim()) return origin === 'workspace' ? found : withTemplateMarks(markupSaid(found, await readyWords()))
  throw new Error(
    contentStorageKey || html !== null
      ? `Template "${name}" returned empty content from storage`
      : `Template "${name}" has no content (missing storage key and no inline sections)`,
  )
}

/** Those of the workspace first, then the catalogue. */
export const websiteTemplatesQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['website-templates', workspaceId, languageOfTag(translations.language)],
    queryFn: async ({ signal }) => {
      const [say, own, common] = await Promise.all([
        readyWords(),
        backendClient
          .from('workspace_website_templates')
          .select(columns)
          .eq('workspace_id', workspaceId)
          .order('name')
          .limit(200)
          .abortSignal(signal)
          .throwOnError(),
        backendClient
          .from('public_website_templates')
          .select(columns)
          .order('sort_order')
          .limit(200)
          .abortSignal(signal)
          .throwOnError(),
      ])
      return [
        ...own.data.map((row) => toWebsiteTemplate(row, 'workspace')),
        ...common.data.map((row) => listedInWords(toWebsiteTemplate(row), say)),
      ]
    },
    enabled: workspaceId !== '',
    staleTime: 300_000,
  })
