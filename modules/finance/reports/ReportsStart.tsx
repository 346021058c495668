import { Navigate } from 'react-router'

/** The first report is the one that shows whether the books are right. */
export const ReportsStart = () => <Navigate to="/finance/reports/trial-balance" replace />
