import { useMemo } from 'react'
import { useCanvasEditor, useCanvasEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import { reasonOf } from '~/modules/canvas/editor/permissions/tellRestriction'
import {
  groupPlaceholderBindings,
  placeholderBindings,
  type RefusalOf,
} from '~/modules/create/services/placeholders/placeholderBindings'
import { useWorkspacePlaceholders } from '~/shared/brand/usePlaceholders'
import { nameOfTag } from '~/shared/merging/placeholderKind'

/** "first_name" reads "first name". */
const readable = (tag: string) => nameOfTag(tag).replaceAll('_', ' ')

/** What is filled later in the open design, with the names that the workspace gives to its fields. */
export function usePlaceholderEntries() {
  const { design, effectiveWorkspaceId } = useCanvasEditor()
  const { pages } = useCanvasEditorState()
  const { placeholders } = useWorkspacePlaceholders(effectiveWorkspaceId)
  const permissions = design.permissions.get()
  const entries = useMemo(() => {
    const refusalOf: RefusalOf = (element, page) =>
      permissions.canOnElement(element, 'editContent', page) ? undefined : reasonOf({ operation: 'editContent' })
    return groupPlaceholderBindings(placeholderBindings(pages, refusalOf))
  }, [pages, permissions])
  const names = useMemo(
    () => new Map(placeholders.map(({ variable_key, name }) => [variable_key ?? '', name])),
    [placeholders],
  )
  return { entries, placeholders, nameOf: (tag: string) => names.get(tag) ?? readable(tag) }
}
