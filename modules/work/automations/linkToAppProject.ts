import type { WorkflowNode } from '~/packages/core/automations/workflowNode'
import { backendClient } from '~/packages/db/backendClient'
import { changeNode } from './lanes'
import { allNodes } from './problems'

const landsNowhere = ({ type, category, config }: WorkflowNode) =>
  type === 'action' && category === 'create_task' && !config.project_id

/** The steps of a ready-made automation. Their tasks land in the project of its app, unless somebody has chosen another one. */
export async function linkToAppProject(workspaceId: string, templateId: string, nodes: WorkflowNode[]) {
  const homeless = allNodes(nodes).filter(landsNowhere)
  if (homeless.length === 0) return nodes
  const projectId = await appProject(workspaceId, templateId)
  return homeless.reduce(
    (steps, { id }) =>
      changeNode(steps, id, (node) => ({ ...node, config: { ...node.config, project_id: projectId } })),
    nodes,
  )
}

/** Made when the first automation needs it. */
async function appProject(workspace_id: string, templateId: string): Promise<string | undefined> {
  const { data: template } = await backendClient
    .from('flow_automation_templates')
    .select('app:flow_workflow_integrations(app_key, display_name)')
    .eq('id', templateId)
    .maybeSingle()
    .throwOnError()
  if (!template?.app) return undefined
  const { app_key, display_name: name } = template.app
  const own = backendClient.from('projects').select('id').match({ workspace_id, app_key }).is('deleted_at', null)
  const { data: known } = await own.order('created_at').limit(1).throwOnError()
  if (known[0]) return known[0].id
  // A new workspace has no statuses yet for the tasks of a project.
  await backendClient.rpc('flow_provision_workspace_defaults', { p_workspace_id: workspace_id }).throwOnError()
  const flows = backendClient.from('task_workflows').select('id').eq('workspace_id', workspace_id)
  const { data: workflows } = await flows
    .order('is_default', { ascending: false, nullsFirst: false })
    .order('sort_order')
    .limit(1)
    .throwOnError()
  const project = { id: crypto.randomUUID(), workspace_id, app_key, name, workflow_id: workflows[0]?.id }
  await backendClient.from('projects').insert(project).throwOnError()
  return project.id
}
