import { queryOptions } from '@tanstack/react-query'
import type { AssistantSubject } from '~/packages/core/connections/assistantAccess'
import { callFunction, type FunctionAnswer } from '~/packages/db/callFunction'

/** What the application wrote into the address. */
const requestIn = (search: string) => Object.fromEntries(new URLSearchParams(search))

export type Asking = FunctionAnswer<'mcp-agreement'>

/** Who asks, and for what. */
export const askingQuery = (search: string, userId: string) =>
  queryOptions({
    queryKey: ['assistant-asks', search, userId],
    queryFn: () => callFunction('mcp-agreement', { request: requestIn(search) }),
  })

/** Answers the address at which the application goes on. */
export const agree = (search: string, workspace_id: string, access: AssistantSubject[]) =>
  callFunction('mcp-agreement', { request: requestIn(search), agreed: { workspace_id, access } }, 'address')
