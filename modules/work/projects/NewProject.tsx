import { useNavigate } from 'react-router'
import type { NewRecordProps } from '~/shared/nav/feature'
import { ProjectDialog } from './ProjectDialog'
import { projectAddress } from './projects'

/** A project from any page. It opens at once, as its tasks come next. */
export function NewProject({ onClose }: NewRecordProps) {
  const navigate = useNavigate()
  return <ProjectDialog onClose={onClose} onSaved={(id) => void navigate(projectAddress(id))} />
}
