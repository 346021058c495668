import { useState } from 'react'
import { Navigate, useSearchParams } from 'react-router'
import { useProjectId } from '~/modules/create/services/projects/useProjectId'
import { BegunDesign } from './BegunDesign'
import { DesignEditor } from './DesignEditor'
import { EditedTemplate } from './EditedTemplate'
import { LateImport } from './LateImport'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { beginsWithContent } from './newDesign'
import { StartedProject } from './StartedProject'

/** By what one new design differs from another one. */
const wishOf = (search: URLSearchParams) =>
  ['product', 'preset', 'w', 'h', 'unit', 'wsid'].map((name) => search.get(name)).join(' ')

/** The canvas editor: with the design that the address names, or with a new one of the kind that it asks for. */
export function ProjectEntryRoute() {
  const [search] = useSearchParams()
  const workspaceId = useWorkspaceId()
  const { id, isBegun } = useProjectId(['design', 'id'])
  const [wish, setWish] = useState(() => wishOf(search))
  // Once it is named, the address asks for nothing new.
  const isNamed = search.has('design') || search.has('id')
  if (!isNamed && wishOf(search) !== wish) setWish(wishOf(search))
  if (!isBegun) return <DesignEditor key={id} designId={id} />
  const templateId = search.get('template')
  if (templateId) return <EditedTemplate key={templateId} id={templateId} />
  // Guests open what was shared with them, and have no place for anything new.
  if (!workspaceId) return <Navigate to="/home" replace />
  if (search.get('mode') === 'import') return <LateImport />
  return beginsWithContent(search) ? <StartedProject /> : <BegunDesign key={`${id} ${wish}`} id={id} />
}
