import { Navigate, useLocation } from 'react-router'

/** People are managed in one place, wherever a link to them began. */
export const ToTeam = () => <Navigate to={`/settings/team${useLocation().search}`} replace />
