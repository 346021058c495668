import { queryOptions } from '@tanstack/react-query'
import type { CatalogueGroup, CatalogueItem } from '~/packages/core/automations/catalogueItems'
import type { AutomationStep } from '~/packages/core/automations/workflowNode'
import { backendClient } from '~/packages/db/backendClient'
import { omnarFetch } from '~/packages/db/omnarFetch'

type ItemType = 'trigger' | 'action'
type Answer = { groups: CatalogueGroup[]; has_ai?: boolean }

/** The apps that offer something to automations. `app_id` is the one of the workspace that has to be on. */
async function fetchIntegrations(signal: AbortSignal) {
  const { data } = await backendClient
    .from('flow_workflow_integrations')
    .select('app_key, display_name, app_id')
    .eq('status', 'published')
    .order('order_index')
    .abortSignal(signal)
    .throwOnError()
  return data
}

/** What there is to wait for or to do, by app. */
async function fetchWorkflowCatalogue(type: ItemType, appKeys: string[], signal: AbortSignal): Promise<Answer> {
  const query = new URLSearchParams({ type, enabled_app_keys: appKeys.join() })
  const answer = await omnarFetch(`workflow-catalogue?${query}`, { method: 'GET', signal })
  if (answer.ok) return answer.json()
  console.warn('[useWorkflowCatalogue] Edge function unavailable, using direct DB fallback')
  return { groups: await fetchWorkflowCatalogueFromTables(type, appKeys, signal) }
}

async function fetchWorkflowCatalogueFromTables(type: ItemType, appKeys: string[], signal: AbortSignal) {
  const { data } = await backendClient
    .from('flow_workflow_integrations')
    .select('app_key, display_name, icon, items:flow_workflow_catalogue(*)')
    .eq('status', 'published')
    .eq('items.status', 'published')
    .eq('items.item_type', type)
    .in('app_key', appKeys)
    .order('order_index')
    .order('order_index', { referencedTable: 'items' })
    .abortSignal(signal)
    .throwOnError()
  return data
    .filter(({ items }) => items.length > 0)
    .map((group) => ({ ...group, items: group.items as unknown as CatalogueItem[] }))
}

/** What automations can be made of where these apps are on; `null` stands for all of them. */
export const catalogueQuery = (appIds: string[] | null) =>
  queryOptions({
    queryKey: ['workflow-catalogue', appIds],
    queryFn: async ({ signal }) => {
      const integrations = await fetchIntegrations(signal)
      const apps = integrations.filter(({ app_id }) => !app_id || !appIds || appIds.includes(app_id))
      const keys = apps.map(({ app_key }) => app_key)
      const [triggers, actions] = await Promise.all([
        fetchWorkflowCatalogue('trigger', keys, signal),
        fetchWorkflowCatalogue('action', keys, signal),
      ])
      return { apps, triggers: triggers.groups, actions: actions.groups, hasAI: triggers.has_ai === true }
    },
    staleTime: Infinity,
  })

export type AutomationTemplate = {
  id: string
  app_key: string | null
  name: string
  description: string | null
  steps: AutomationStep[]
}

export const templatesQuery = queryOptions({
  queryKey: ['flow-automation-templates'],
  queryFn: async ({ signal }): Promise<AutomationTemplate[]> => {
    const { data } = await backendClient
      .from('flow_automation_templates')
      .select('id, app_key, name, description, steps')
      .order('app_key')
      .order('order_index')
      .abortSignal(signal)
      .throwOnError()
    return data.map((template) => ({ ...template, steps: template.steps as unknown as AutomationStep[] }))
  },
  staleTime: Infinity,
})
