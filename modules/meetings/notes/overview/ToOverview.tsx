/*
 * Redirects to the overview, replacing the history entry so Back skips this address.
 */
import { Navigate } from 'react-router'

export const ToOverview = () => <Navigate to="/intelligence/live/overview" replace />
