import { useSearchParams } from 'react-router'
import { OpenedProject } from './OpenedProject'
import { StartedProject } from './StartedProject'

/** The canvas editor: with the design that the address names, or with a new one of the kind that it asks for. */
export function ProjectEntryRoute() {
  const [search] = useSearchParams()
  const designId = search.get('design') ?? search.get('id')
  return designId ? <OpenedProject key={designId} designId={designId} /> : <StartedProject />
}
