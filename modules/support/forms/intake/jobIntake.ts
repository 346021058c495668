import { queryOptions } from '@tanstack/react-query'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import type { WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'

export type ChatSession = { workspaceId: string; siteToken: string; name: string }
export type IntakePage = {
  isSent: boolean
  workspace: WorkspaceSigns & { name: string }
  contact: { name: string; email: string; phone: string }
  /** Where a bot answers questions on the way. */
  chat?: ChatSession
}
export type IntakeFile = { url: string; mimeType: string; fileName: string }

/** The link stands in the address and in the request. */
export const askIntake = <Answer>(token: string, action: 'view' | 'upload' | 'submit', body: object = {}) =>
  callAsVisitor<Answer>(`/functions/v1/job-intake?action=${action}&token=${encodeURIComponent(token)}`, {
    token,
    ...body,
  })

export const intakeQuery = (token: string) =>
  queryOptions({
    queryKey: ['job-intake', token],
    queryFn: () => askIntake<IntakePage>(token, 'view'),
    retry: false,
    refetchOnWindowFocus: false,
  })
