import { Navigate, useParams } from 'react-router'

const myWork = '/essentials/flow/dashboard'

/** Where the short links in mails and messages lead. */
const destinations: Record<string, string> = {
  tasks: myWork,
  projects: '/essentials/flow/projects',
  requests: '/essentials/flow/requests',
  approvals: '/essentials/flow/approvals',
  okrs: '/essentials/flow/okrs',
  automations: '/essentials/flow/automations',
}

/** Leads on from a short link. One that names nothing we know leads to My Work. */
export function FlowDestinationRedirect() {
  const { destination = '' } = useParams()
  return <Navigate to={destinations[destination.toLowerCase()] ?? myWork} replace />
}
