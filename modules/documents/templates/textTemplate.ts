import { queryOptions } from '@tanstack/react-query'
import type { DocumentReferences } from '~/modules/documents/schema/references/documentReferences'
import type { DocumentPageSettings } from '~/shared/writing/document/pageSettings'
import { markupSaid } from '~/packages/core/templates/readyTexts'
import { readyWords } from '~/packages/core/templates/readyWords'
import { parsePermissionPreset, type PermissionPreset } from '~/packages/core/documents/permissionPreset'
import { omnarFetch } from '~/packages/db/omnarFetch'
import { getOmnarSession } from '~/packages/db/sessionStore'

/** What a document begins with that is made from a template. */
export type TextTemplate = {
  html: string
  name: string
  restrictions: PermissionPreset
  page_settings?: Partial<DocumentPageSettings>
  references?: DocumentReferences
}

type Content = Partial<Record<'html' | 'restrictions', unknown>> & Pick<TextTemplate, 'page_settings' | 'references'>
type Answer = Content & Partial<Record<'content' | 'parsed_data' | 'name' | 'title_en', unknown>>

const text = (...values: unknown[]): string =>
  values.find((value) => typeof value === 'string' && value !== '') as string

/** A template as it is answered: its text alone, or with all that belongs to it. */
export function readTextTemplate(answer: Answer): TextTemplate {
  const content = answer.content ?? answer.parsed_data
  const { html, restrictions, page_settings, references }: Content = Object(content)
  return {
    html: (typeof content === 'string' ? content : text(html, answer.html)) ?? '',
    name: text(answer.name, answer.title_en) ?? '',
    restrictions: parsePermissionPreset(
      typeof content === 'string' ? answer.restrictions : (restrictions ?? answer.restrictions),
    ),
    ...(page_settings && { page_settings }),
    ...(references && { references }),
  }
}

/** A template with its text; nothing where there is none that this person may read, and where no answer came. */
export async function fetchTextTemplate(id: string, workspaceId?: string): Promise<TextTemplate | undefined> {
  const session = getOmnarSession()
  const tenantId = workspaceId ?? session?.tenant_id
  if (!session?.user_id || !tenantId) return undefined
  try {
    const answer = await omnarFetch(`templates-api?${new URLSearchParams({ id, tenant_id: tenantId })}`, {
      method: 'GET',
      tenantId,
    })
    if (!answer.ok) return undefined
    const row: Answer & { scope?: string } = await answer.json()
    const template = readTextTemplate(row)
    if (row.scope !== 'master') return template
    const say = await readyWords()
    return { ...template, name: say(template.name), html: markupSaid(template.html, say) }
  } catch {
    return undefined
  }
}

export const textTemplateQuery = (id: string, workspaceId: string) =>
  queryOptions({
    queryKey: ['template-content', id, 'text'],
    queryFn: async () => {
      const template = await fetchTextTemplate(id, workspaceId)
      if (!template) throw new Error('The template could not be read')
      return template
    },
    staleTime: 60_000,
    retry: 1,
    enabled: id !== '',
  })
