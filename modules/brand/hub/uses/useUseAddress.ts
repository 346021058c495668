import { useProjectAddress } from '~/shared/editor/projects/openProjectByType'

const templateAddresses: Partial<Record<string, string>> = {
  document: '/create/document-editor?template=',
  video: '/create/video-editor/editor?template=',
  // A workbook that begins with it takes its place.
  sheet: '/create/sheet?from=',
}

type Use = { id: string; kind: string; edited_as?: string }

/** Where something is changed that wears the brand. */
export function useUseAddress() {
  const addressOf = useProjectAddress()
  return ({ id, kind, edited_as: editor = '' }: Use): string => {
    if (kind === 'portal') return `/brand/portals/list/${id}`
    if (editor === 'campaign') return `/marketing/campaigns/${id}`
    if (kind !== 'template') return addressOf(id, kind)
    return `${templateAddresses[editor] ?? '/create/editor?template='}${id}`
  }
}
