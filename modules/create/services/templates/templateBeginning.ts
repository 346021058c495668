import type { NewDesign } from '~/modules/create/services/createDesignProject'
import { backendClient } from '~/packages/db/backendClient'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { hasRules } from '~/shared/drawing/permissions/designPermissions'
import { fetchTemplateContent, type TemplateContent } from '~/shared/drawing/templates/templateContent'

/** What a new design begins with. */
export type Beginning = Pick<NewDesign, 'designMetadata' | 'book_type' | 'source_template_id'> & {
  name?: string
  pages: DesignPage[]
  /** Where the template belongs; nothing for those that everybody has. */
  workspaceId?: string
}

/** The rules of a template go with its pages, and so does all else that belongs to them. */
export async function beginningOf(template: TemplateContent): Promise<Beginning> {
  const { id, name, pages, language: source_template_language, workspaceId, designMetadata } = template
  const { data: catalogue } = workspaceId
    ? await backendClient.rpc('catalogue_workspace').throwOnError()
    : { data: undefined }
  return {
    name,
    pages,
    workspaceId: workspaceId === catalogue ? undefined : workspaceId,
    source_template_id: id,
    book_type: hasRules(designMetadata) ? 'restricted_design' : undefined,
    designMetadata: {
      ...designMetadata,
      source_template_id: id,
      source_template_name: name,
      ...(source_template_language && { source_template_language }),
    },
  }
}

/** The same of a template that is not read yet; undefined where there is none. */
export async function templateBeginning(id: string, wanted: string): Promise<Beginning | undefined> {
  const template = await fetchTemplateContent(id, { language: wanted })
  return template && beginningOf(template)
}
