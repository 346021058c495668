import { useContactSegments } from '~/modules/growth/services/useContactSegments'
import type { Option } from '~/shared/ui/options'

/** The lists of contacts, to be chosen in a filter. */
export function useContactLists(): Option[] {
  const { segments } = useContactSegments()
  return segments.map(({ id, name }) => ({ value: id, label: name }))
}
