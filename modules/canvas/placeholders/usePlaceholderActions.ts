import { useQueryClient } from '@tanstack/react-query'
import { useMemo, useState } from 'react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { tellRestriction } from '~/modules/canvas/editor/permissions/tellRestriction'
import { createElementInsertionService } from '~/modules/canvas/insertion/createElementInsertionService'
import { reasonOf } from '~/shared/notices/reasonOf'
import { writeTag } from '~/shared/editor/placeholders/writtenTags'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type BrandPlaceholder, kindOfField, storedKind } from '~/shared/brand/placeholders'
import { createPlaceholder, deletePlaceholder, placeholdersKey } from '~/shared/brand/placeholdersData'
import type { PlaceholderKind } from '~/shared/merging/placeholderKind'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'
import { bindElements, fieldFor, usualKind } from './bindElement'

/** What a template has to allow before an element for a field of a kind comes onto the page. */
const adding = {
  text: 'canAddText',
  image: 'canAddImage',
  logo: 'canAddLogo',
  video: 'canAddVideo',
  color: 'canAddShape',
  shape: 'canAddShape',
  qr: 'canAddQrCode',
} as const

/** What is done with the fields of the workspace from within a design. */
export function usePlaceholderActions() {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  const { design, effectiveWorkspaceId: workspaceId } = editor
  const queryClient = useQueryClient()
  const service = useMemo(() => createElementInsertionService(editor), [editor])
  const [copied, setCopied] = useState<string>()
  const refresh = () => queryClient.invalidateQueries({ queryKey: placeholdersKey(workspaceId) })

  /** The chosen element, if a field of this kind can fill it. */
  function suited(kind: PlaceholderKind) {
    const [chosen, ...others] = editor.selected.get()
    const field = chosen && others.length === 0 && chosen.mergeTag === undefined ? fieldFor(chosen, kind) : undefined
    return { chosen, field }
  }

  /** The chosen element stands for the field from now on; without one that suits it, a new one is put on the page. */
  function insert(placeholder: BrandPlaceholder): void {
    const { variable_key: tag, name } = placeholder
    if (!tag) return
    const kind = kindOfField(placeholder)
    const { chosen, field } = suited(kind)
    if (chosen && field) {
      if (design.allowed([chosen.id], 'editContent').length === 0) return
      bindElements(editor, [{ elementId: chosen.id, tag, name, field }])
    } else service.addPlaceholderElement(kind, tag, name)
  }

  async function create(name: string, kind: PlaceholderKind = 'text'): Promise<BrandPlaceholder | undefined> {
    try {
      const made = await createPlaceholder({ workspaceId, name, ...storedKind(kind) })
      void refresh()
      return made
    } catch (error) {
      const title = t('clipProperties.placeholderLinkFailed', "Couldn't create the placeholder")
      showToast({ kind: 'error', title, text: reasonOf(error) })
      return undefined
    }
  }

  /** What a new field would be filled with that suits what is chosen. */
  function kindHere(): PlaceholderKind {
    const [chosen, ...others] = editor.selected.get()
    return chosen && others.length === 0 && chosen.mergeTag === undefined ? usualKind(chosen) : 'text'
  }

  /** A field for the chosen element or a new one; none is made where the template refuses it its place. */
  async function createHere(name: string, kind: PlaceholderKind = 'text'): Promise<BrandPlaceholder | undefined> {
    const { chosen, field } = suited(kind)
    const isOpen = chosen && field ? design.may(chosen.id, 'editContent') : design.permissions.get()[adding[kind]]
    if (isOpen) return create(name, kind)
    tellRestriction({})
    return undefined
  }

  async function remove({ id, name }: BrandPlaceholder): Promise<void> {
    const isSure = await askToConfirm({
      title: t('placeholdersPanel.deleteTitle', 'Delete "{{name}}"?', { name }),
      text: t(
        'placeholdersPanel.deleteText',
        'It goes from the list of the whole workspace. Designs that use it keep it, and can still be filled.',
      ),
      action: t('common:delete', 'Delete'),
    })
    if (!isSure) return
    try {
      await deletePlaceholder(id)
    } catch (error) {
      const title = t('placeholdersPanel.notDeleted', 'The placeholder could not be deleted')
      showToast({ kind: 'error', title, text: reasonOf(error) })
    }
    void refresh()
  }

  async function copy(tag: string): Promise<void> {
    const token = writeTag(tag)
    if (!(await copyTextToClipboard(token))) return
    setCopied(tag)
    showToast({ title: t('placeholdersPanel.copiedToken', 'Copied {{token}}', { token }) })
  }
  return { insert, create, createHere, kindHere, remove, copy, copied }
}
