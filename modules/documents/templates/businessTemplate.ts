import { queryOptions } from '@tanstack/react-query'
import { openText } from '~/modules/documents/body/openText'
import { writeText } from '~/modules/documents/body/writeText'
import type { DocumentContent } from '~/modules/documents/screen/storedDocument'
import { recordWorkspaceActivity } from '~/packages/core/activity/recordWorkspaceActivity'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'
import { getOmnarSession } from '~/packages/db/sessionStore'
import type { Written } from '~/shared/editor/saving/documentSession'
import { copyName } from '~/shared/records/copyNames'
import { endsAroundRows, plainTextOf } from './plainText'

const columns = 'id, name, workspace_id, html_content, json_content, updated_at'

/** A template for papers that go to customers, as it was written there. */
export const businessTemplateQuery = (id: string) =>
  queryOptions({
    queryKey: ['business-template', id],
    queryFn: async () => {
      const { data } = await backendClient
        .from('hub_proposal_templates')
        .select(columns)
        .eq('id', id)
        .maybeSingle()
        .throwOnError()
      return data
    },
    enabled: id !== '',
    staleTime: 'static',
    gcTime: 0,
  })

type Designed = { html_content: string | null; json_content: Parameters<typeof jsonObject>[0] }

/** What this editor writes itself says what it is. */
const own = '[data-type], [data-image-wrapper], [data-merge], [data-mention]'

/** Whether it has a layout that only the visual editor keeps. */
export function isDesigned({ html_content: html, json_content }: Designed): boolean {
  if (jsonObject(json_content).gjsProject) return true
  const page = new DOMParser().parseFromString(html ?? '', 'text/html')
  return Array.from(page.querySelectorAll('style, div, [class]')).some((element) => !element.closest(own))
}

type Saved = {
  id: string
  html: string
  name: string
  workspaceId?: string
  /** Adds a line to the log of the workspace. */
  audit: boolean
  /** When the one that somebody began with was changed last. Nothing is written over a newer one. */
  basedOn?: string
}

/** Stores what was written in a template for customers; undefined where somebody else has changed it meanwhile. */
export async function saveHubTemplate({
  id,
  html,
  name,
  workspaceId,
  audit,
  basedOn,
}: Saved): Promise<string | undefined> {
  const change = backendClient
    .from('hub_proposal_templates')
    .update({ html_content: html, name, updated_at: new Date().toISOString() })
    .eq('id', id)
  const { data } = await (basedOn ? change.eq('updated_at', basedOn) : change).select('id, updated_at').throwOnError()
  const [saved] = data
  if (!saved) {
    const { data: now } = await backendClient
      .from('hub_proposal_templates')
      .select('updated_at')
      .eq('id', id)
      .maybeSingle()
    if (basedOn && now && now.updated_at !== basedOn) return undefined
    throw new Error(
      translations.t(
        'editor:docEditor.templateBlocked',
        'Template save was blocked — editing this template requires the right workspace permissions.',
      ),
    )
  }
  const session = getOmnarSession()
  if (audit)
    void recordWorkspaceActivity({
      workspaceId: workspaceId ?? session?.tenant_id ?? undefined,
      userId: session?.user_id,
      category: 'content',
      action: 'updated',
      entityType: 'template',
      entityId: id,
      entityName: name,
      details: { surface: 'document_editor', fields_changed: ['html_content', 'name'] },
    })
  return saved.updated_at
}

/** The text without the section around it, which papers for customers do not know. */
const withoutSection = (html: string) => endsAroundRows(html.replace(/^<section>([\s\S]*)<\/section>$/, '$1'))

type Opened = { id: string; name: string; workspace_id: string; updated_at: string }

/** How the editor stores such a template: its text alone, and nothing that was not changed here. */
export function storeBusinessTemplate(
  { id, name, workspace_id, updated_at }: Opened,
  onRefused: (error: unknown) => void,
): (content: DocumentContent, basedOn: number | null) => Promise<Written> {
  let known = updated_at
  let isNoted = false
  return async ({ content }, version) => {
    try {
      const html = withoutSection(content)
      const saved = await saveHubTemplate({
        id,
        html,
        name,
        workspaceId: workspace_id,
        audit: !isNoted,
        basedOn: known,
      })
      if (!saved) return { outcome: 'newer' }
      known = saved
      isNoted = true
      return { outcome: 'saved', version_number: (version ?? 0) + 1 }
    } catch (error) {
      console.error('[saveTemplateNow] hub template save failed:', error)
      onRefused(error)
      return { outcome: 'failed' }
    }
  }
}

/** A copy that this editor can write in: the words of a designed template, without its layout. */
export async function copyAsText(
  id: string,
  template: Designed & { name: string; workspace_id: string },
): Promise<void> {
  // As the editor reads it, so that it opens as a text from then on.
  const editor = openText(plainTextOf(template.html_content ?? ''))
  const html_content = withoutSection(writeText(editor.state.doc))
  editor.destroy()
  const row = {
    id,
    name: copyName(template.name),
    workspace_id: template.workspace_id,
    html_content,
    json_content: { status: 'draft' },
  }
  await backendClient.from('hub_proposal_templates').upsert(row, { ignoreDuplicates: true }).throwOnError()
}
