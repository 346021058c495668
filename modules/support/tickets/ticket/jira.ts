import { queryOptions } from '@tanstack/react-query'
import { callFunction } from '~/packages/db/callFunction'
import { jsonObject } from '~/packages/db/jsonObject'
import type { TicketDetail } from './ticketDetail'

export type JiraIssue = { key: string; summary: string; status: string; state: string; url: string }
export type JiraProject = { id: string; key: string; name: string; issue_types: { id: string; name: string }[] }

const callJiraApi = <Answer>(action: string, workspace_id: string, more: object = {}) =>
  callFunction<Answer>('jira-api', { action, workspace_id, ...more })

/** The issue that somebody linked to the ticket. */
export function jiraKeyOf({ custom_fields }: Pick<TicketDetail, 'custom_fields'>): string | undefined {
  const { jira_issue_key } = jsonObject(custom_fields)
  return typeof jira_issue_key === 'string' ? jira_issue_key : undefined
}

export const jiraIssueQuery = (workspaceId: string, key: string) =>
  queryOptions({
    queryKey: ['jira-issue', workspaceId, key],
    queryFn: async () => (await callJiraApi<{ issue: JiraIssue }>('read', workspaceId, { key })).issue,
    staleTime: 60_000,
    retry: false,
  })

export const jiraProjectsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['jira-projects', workspaceId],
    queryFn: async () => (await callJiraApi<{ projects: JiraProject[] }>('projects', workspaceId)).projects,
    staleTime: 5 * 60_000,
  })

export const findJiraIssues = async (workspaceId: string, query: string) =>
  (await callJiraApi<{ issues: JiraIssue[] }>('search', workspaceId, { query })).issues

type NewIssue = { project_id: string; issue_type_id: string; summary: string; description: string }
export const createJiraIssue = async (workspaceId: string, issue: NewIssue) =>
  (await callJiraApi<{ issue: JiraIssue }>('create', workspaceId, issue)).issue
