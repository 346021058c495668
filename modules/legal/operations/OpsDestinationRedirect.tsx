import { Navigate, useParams } from 'react-router'

const overview = '/ops/dashboard'

/** Where the short links in mails and messages lead. */
const destinations: Record<string, string> = {
  overview,
  company: '/ops/entity',
  finance: '/ops/finance',
  approvals: '/ops/finance/approvals',
  invoices: '/ops/finance/invoices',
  bills: '/finance/bills',
  bank: '/finance/bank',
  ledger: '/finance/ledger',
  reports: '/finance/reports',
  assets: '/ops/assets',
  inventory: '/erp/inventory',
  purchasing: '/erp/purchasing',
  sign: '/ops/autosign/envelopes',
  hr: '/hr',
  employees: '/hr/employees',
  leave: '/hr/leave',
  payroll: '/ops/payroll',
  recruitment: '/hr/recruitment',
  safety: '/ops/safety',
  requests: '/essentials/flow/requests',
}

/** Leads on from a short link. One that names nothing we know leads to the overview. */
export function OpsDestinationRedirect() {
  const { destination = '' } = useParams()
  return <Navigate to={destinations[destination.toLowerCase()] ?? overview} replace />
}
