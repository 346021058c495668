import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { auditQuery, type MailAuditPage } from './mailAdminData'

/** A page of the log; the former one stays until the next is here. */
export const useMailAuditLog = (wanted: MailAuditPage = {}) =>
  useQuery({ ...auditQuery(useWorkspaceId(), wanted), placeholderData: keepPreviousData })
