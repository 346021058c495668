import { Navigate, useLocation } from 'react-router'

/** The audit trail had another address. */
export const ToAudit = () => <Navigate to={`/settings/audit${useLocation().search}`} replace />
