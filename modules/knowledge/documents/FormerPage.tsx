/*
 * Redirects to the same id under /knowledge, encoded again because useParams returns it decoded.
 */
import { Navigate, useParams } from 'react-router'

export const FormerPage = () => <Navigate to={`/knowledge/${encodeURIComponent(useParams().id ?? '')}`} replace />
