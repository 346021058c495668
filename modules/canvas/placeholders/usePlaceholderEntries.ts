import { wordsOfOperation } from '~/packages/core/templates/rules/designParts'
import { useMemo } from 'react'
import { useCanvasEditor, useCanvasEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import { reasonOf } from '~/modules/canvas/editor/permissions/tellRestriction'
import {
  groupPlaceholderBindings,
  placeholderBindings,
  type RefusalOf,
} from '~/modules/create/services/placeholders/placeholderBindings'
import { useWorkspacePlaceholders } from '~/shared/brand/usePlaceholders'
import { fillingRights } from './fillingRights'
import { nameOfTag } from '~/shared/merging/placeholderKind'

/** "first_name" reads "First name". */
const readable = (tag: string) => {
  const name = nameOfTag(tag).replaceAll('_', ' ')
  return name.charAt(0).toUpperCase() + name.slice(1)
}

/** What is filled later in the open design, with the names that the workspace gives to its fields. */
export function usePlaceholderEntries() {
  const { design, effectiveWorkspaceId } = useCanvasEditor()
  const { pages } = useCanvasEditorState()
  const { placeholders } = useWorkspacePlaceholders(effectiveWorkspaceId)
  const permissions = design.permissions.get()
  const entries = useMemo(() => {
    const rights = fillingRights(design)
    const refusalOf: RefusalOf = (element, page) =>
      rights.canOnElement(element, 'editContent', page)
        ? undefined
        : reasonOf({ what: wordsOfOperation('editContent') })
    return groupPlaceholderBindings(placeholderBindings(pages, refusalOf))
    // The rights follow from the permissions.
    // oxlint-disable-next-line react-hooks/exhaustive-deps
  }, [pages, permissions, design])
  const names = useMemo(
    () => new Map(placeholders.map(({ variable_key, name }) => [variable_key ?? '', name])),
    [placeholders],
  )
  return { entries, placeholders, nameOf: (tag: string) => names.get(tag) ?? readable(tag) }
}
