import { Navigate, useParams } from 'react-router'
import { employeeAddress, employeesAddress } from '~/shared/people/employee'

/** Older addresses, and HR as a whole, lead to the list or to the record they name. */
export function HrRedirect() {
  const { id } = useParams()
  return <Navigate to={id ? employeeAddress(id) : employeesAddress} replace />
}
