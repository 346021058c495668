import { Navigate, useSearchParams } from 'react-router'
import { DesignEditor } from './DesignEditor'
import { EditedTemplate } from './EditedTemplate'
import { LateImport } from './LateImport'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { StartedProject } from './StartedProject'

/** The canvas editor: with the design that the address names, or with a new one of the kind that it asks for. */
export function ProjectEntryRoute() {
  const [search] = useSearchParams()
  const workspaceId = useWorkspaceId()
  const designId = search.get('design') ?? search.get('id')
  if (designId) return <DesignEditor key={designId} designId={designId} />
  const templateId = search.get('template')
  if (templateId) return <EditedTemplate key={templateId} id={templateId} />
  // Guests open what was shared with them, and have no place for anything new.
  if (!workspaceId) return <Navigate to="/home" replace />
  return search.get('mode') === 'import' ? <LateImport /> : <StartedProject />
}
