import { Navigate, useParams, useSearchParams } from 'react-router'
import { useRecordAddress } from '~/shared/nav/useRecordAddress'
import { PageSkeleton } from '~/shared/shell/PageSkeleton'
import { UnknownPage } from '~/app/src/UnknownPage'

/** Leads on to the page of a record, for links from where only its kind and id are known. */
export function RecordScreen() {
  const { kind = '', id = '' } = useParams()
  const address = useRecordAddress()(kind, id)
  // The workspace that the link names is opened first.
  if (useSearchParams()[0].has('workspace')) return <PageSkeleton />
  return address ? <Navigate to={address} replace /> : <UnknownPage />
}
