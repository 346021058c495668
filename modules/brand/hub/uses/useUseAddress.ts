import { useProjectAddress } from '~/modules/create/services/openProjectByType'

/** Where something is changed that wears the brand. */
export function useUseAddress() {
  const addressOf = useProjectAddress()
  return ({ id, kind }: { id: string; kind: string }): string => {
    if (kind === 'portal') return `/brand/portals/list/${id}`
    return kind === 'template' ? `/create/editor?template=${id}` : addressOf(id, kind)
  }
}
