import { queryOptions } from '@tanstack/react-query'
import type { StepResult } from '~/packages/core/automations/runs'
import { stepsOf, type AutomationStep, type WorkflowNode } from '~/packages/core/automations/workflowNode'
import { backendClient } from '~/packages/db/backendClient'
import type { Database, Json } from '~/packages/db/database.types'

export const automationsAddress = '/essentials/flow/automations'
export const automationAddress = (id: string) => `${automationsAddress}/${id}`

type Tables = Database['public']['Tables']
type Row = Tables['flow_automations']['Row']
export type Automation = Pick<
  Row,
  'id' | 'name' | 'is_active' | 'acts_for' | 'stopped_reason' | 'updated_at' | 'template_id'
> & { steps: AutomationStep[] }

export const automationColumns = 'id, name, steps, is_active, acts_for, stopped_reason, updated_at, template_id'

/** The database keeps steps as JSON and never looks into them. */
export const automationOf = <Stored extends { steps: Json }>(row: Stored) => ({
  ...row,
  steps: row.steps as unknown as AutomationStep[],
})

/** The automations of a workspace, each with its latest run. */
export const automationsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['flow-automations', workspaceId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('flow_automations')
        .select(`${automationColumns}, runs:flow_automation_runs(status, created_at)`)
        .eq('workspace_id', workspaceId)
        .order('name')
        .order('created_at', { referencedTable: 'runs', ascending: false })
        .limit(1, { referencedTable: 'runs' })
        .abortSignal(signal)
        .throwOnError()
      return data.map(automationOf)
    },
    enabled: workspaceId !== '',
  })
export type ListedAutomation = Automation & { runs: { status: string; created_at: string }[] }

export const automationQuery = (id: string) =>
  queryOptions({
    queryKey: ['flow-automation', id],
    queryFn: async ({ signal }): Promise<Automation | null> => {
      const one = backendClient.from('flow_automations').select(automationColumns).eq('id', id)
      const { data } = await one.abortSignal(signal).maybeSingle().throwOnError()
      return data && automationOf(data)
    },
  })

export type AutomationRun = Omit<Tables['flow_automation_runs']['Row'], 'steps' | 'results'> & {
  steps: AutomationStep[]
  results: StepResult[]
  /** Missing once it was deleted. */
  automation: { name: string } | null
}

export const latestRuns = 100

/** What has run, the newest first. */
export const automationRunsQuery = (workspaceId: string, automationId?: string) =>
  queryOptions({
    queryKey: ['flow-automation-runs', workspaceId, automationId],
    queryFn: async ({ signal }): Promise<AutomationRun[]> => {
      const runs = backendClient
        .from('flow_automation_runs')
        .select('*, automation:flow_automations(name)')
        .eq('workspace_id', workspaceId)
        .order('created_at', { ascending: false })
        .limit(latestRuns)
      const wanted = automationId ? runs.eq('automation_id', automationId) : runs
      const { data } = await wanted.abortSignal(signal).throwOnError()
      return data.map((run) => ({ ...automationOf(run), results: run.results as unknown as StepResult[] }))
    },
    enabled: workspaceId !== '',
  })

export type AutomationDraft = { name: string; nodes: WorkflowNode[]; template_id?: string | null }

export const storedSteps = (nodes: WorkflowNode[]) => stepsOf(nodes) as unknown as Json
