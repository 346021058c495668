import { useNavigate } from 'react-router'
import { returning } from '~/shared/records/useScrollMemory'

/** Leaves an editor for a page of ours, or for the whole address of another place of the platform. */
export function useLeave(): (href: string) => void {
  const navigate = useNavigate()
  return (href) => (href.startsWith('/') ? void navigate(href, { state: returning }) : location.assign(href))
}
