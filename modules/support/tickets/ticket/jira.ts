import { queryOptions } from '@tanstack/react-query'
import { callFunction } from '~/packages/db/callFunction'
import { jsonObject } from '~/packages/db/jsonObject'
import type { TicketDetail } from './ticketDetail'

/** The issue that somebody linked to the ticket. */
export function jiraKeyOf({ custom_fields }: Pick<TicketDetail, 'custom_fields'>): string | undefined {
  const { jira_issue_key } = jsonObject(custom_fields)
  return typeof jira_issue_key === 'string' ? jira_issue_key : undefined
}

export const jiraIssueQuery = (workspaceId: string, key: string) =>
  queryOptions({
    queryKey: ['jira-issue', workspaceId, key],
    queryFn: () => callFunction('jira-api', { action: 'read', workspace_id: workspaceId, key }, 'issue'),
    staleTime: 60_000,
    retry: false,
  })

export const jiraProjectsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['jira-projects', workspaceId],
    queryFn: () => callFunction('jira-api', { action: 'projects', workspace_id: workspaceId }, 'projects'),
    staleTime: 5 * 60_000,
  })

export const findJiraIssues = (workspace_id: string, query: string) =>
  callFunction('jira-api', { action: 'search', workspace_id, query }, 'issues')

type NewIssue = { project_id: string; issue_type_id: string; summary: string; description: string }
export const createJiraIssue = (workspace_id: string, issue: NewIssue) =>
  callFunction('jira-api', { action: 'create', workspace_id, ...issue }, 'issue')
