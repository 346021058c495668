import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { TicketReader } from './ticketsData'

/** Who asks for tickets, and where. */
export const useTicketReader = (): TicketReader => ({ workspaceId: useWorkspaceId(), userId: useUserId() })
