import { useSearchParams } from 'react-router'
import { DesignEditor } from '~/modules/create/services/DesignEditor'

/** The design that the address names, in the editor. */
export function EditorScreen() {
  const [search] = useSearchParams()
  const designId = search.get('design') ?? search.get('id') ?? ''
  return <DesignEditor key={designId} designId={designId} />
}
