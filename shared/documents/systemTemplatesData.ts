import { backendClient } from '~/packages/db/backendClient'
import type { DocumentType } from './documentTypes'
import { systemTemplatesOf, type TemplateBrandContext } from './systemTemplates'
import { defaultSetId, findTemplateSet, type TemplateSet } from './templateSets'

function requireSet(id: string): TemplateSet {
  const set = findTemplateSet(id)
  if (!set) throw new Error(`Template set "${id}" not found`)
  return set
}

type Seeding = {
  workspaceId: string
  templateSetId?: string
  documentTypes?: DocumentType[]
  brandContext?: TemplateBrandContext
}

/** Adds the built-in templates that a workspace lacks, and answers how many those were. */
export async function seedSystemTemplates(seeding: Seeding): Promise<number> {
  const { workspaceId, templateSetId = defaultSetId, documentTypes: types, brandContext } = seeding
  const p_templates = systemTemplatesOf(requireSet(templateSetId), brandContext, types)
  const wanted = { p_workspace_id: workspaceId, p_templates }
  return (await backendClient.rpc('add_system_templates', wanted).throwOnError()).data
}

/** Puts another style in place of all built-in templates: everything or nothing. Templates of members stay. */
export async function regenerateSystemTemplates(
  workspaceId: string,
  templateSetId: string,
  brandContext?: TemplateBrandContext,
): Promise<number> {
  const p_templates = systemTemplatesOf(requireSet(templateSetId), brandContext)
  const wanted = { p_workspace_id: workspaceId, p_template_set_id: templateSetId, p_templates }
  return (await backendClient.rpc('replace_system_templates', wanted).throwOnError()).data
}
