import { useMutation, useQueryClient } from '@tanstack/react-query'
import { Braces, Plus, X } from 'lucide-react'
import { type KeyboardEvent, useState } from 'react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { BrandPlaceholder } from '~/shared/brand/placeholders'
import { createPlaceholder, placeholdersKey } from '~/shared/brand/placeholdersData'
import { useWorkspacePlaceholders } from '~/shared/brand/usePlaceholders'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import { InspectorSection } from './InspectorSection'
import { useElementChange } from './useElementChange'

type Linked = Pick<BrandPlaceholder, 'variable_key' | 'name'>

/** Codes are written like texts; the field says that a code shows it. */
const metadataFor = ({ type }: CanvasElement) => (type === 'qrcode' ? { field_kind: 'qr_code' } : undefined)

/** Makes a field of the workspace, and ties the element to it. */
function useLinkedPlaceholder(element: CanvasElement, onLink: (field: Linked) => void) {
  const { t } = useTranslation('editor')
  const { effectiveWorkspaceId: workspaceId } = useCanvasEditor()
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: (name: string) =>
      createPlaceholder({ workspaceId, name, kind: 'text', metadata: metadataFor(element) }),
    onSuccess: (field) => {
      onLink(field)
      void queryClient.invalidateQueries({ queryKey: placeholdersKey(workspaceId) })
      showToast({ title: t('clipProperties.placeholderLinked', 'Linked to "{{name}}"', { name: field.name }) })
    },
    onError: () =>
      showToast({
        kind: 'error',
        title: t('clipProperties.placeholderLinkFailed', "Couldn't create the placeholder"),
      }),
    meta: { tellsFailure: true },
  })
}

/** The field of the workspace that an element stands for. */
export function FieldSection({ elements: [element] }: { elements: CanvasElement[] }) {
  return element && <LinkedField key={element.id} element={element} />
}

function LinkedField({ element }: { element: CanvasElement }) {
  const { t } = useTranslation('editor')
  const { effectiveWorkspaceId, isGuest } = useCanvasEditor()
  const { placeholders } = useWorkspacePlaceholders(isGuest ? '' : effectiveWorkspaceId, 'text')
  const { canChange, change } = useElementChange([element], { mergeTag: undefined })
  const [name, setName] = useState<string>()
  const link = ({ variable_key }: Linked) => change({ mergeTag: variable_key ?? undefined, mergeField: 'text' })
  const create = useLinkedPlaceholder(element, (field) => {
    link(field)
    setName(undefined)
  })
  const { mergeTag } = element
  if (!canChange || isGuest) return null
  const linked = placeholders.find((field) => field.variable_key === mergeTag)
  const add = () => {
    const wanted = name?.trim()
    if (!wanted || create.isPending) return
    // Typed again, a name means the same field.
    const known = placeholders.find((field) => field.name.toLowerCase() === wanted.toLowerCase())
    if (!known) return create.mutate(wanted)
    link(known)
    setName(undefined)
  }
  if (mergeTag) {
    return (
      <InspectorSection
        title={t('field.title', 'Field')}
        actions={
          <IconButton
            size="sm"
            icon={X}
            label={t('field.unlink', 'Remove the link to the field')}
            onClick={() => change({ mergeTag: undefined, mergeField: undefined })}
          />
        }
      >
        <p className="flex items-center gap-2 text-sm">
          <Braces size={14} className="shrink-0 text-primary-text" aria-hidden />
          <span className="min-w-0 truncate">
            {t('clipProperties.placeholderLinked', 'Linked to "{{name}}"', { name: linked?.name ?? mergeTag })}
          </span>
        </p>
      </InspectorSection>
    )
  }
  const toggle = (
    <IconButton
      size="sm"
      icon={name === undefined ? Plus : X}
      label={name === undefined ? t('field.add', 'Link to a field') : t('field.close', 'Close')}
      onClick={() => setName(name === undefined ? '' : undefined)}
    />
  )
  return (
    <InspectorSection title={t('field.title', 'Field')} actions={toggle}>
      {name !== undefined && (
        <>
          {placeholders.length > 0 && (
            <Select
              inset
              hideLabel
              size="sm"
              label={t('field.choose', 'Field of the workspace')}
              placeholder={t('field.choose', 'Field of the workspace')}
              options={placeholders.flatMap(({ variable_key: value, name: label }) => (value ? { value, label } : []))}
              value={undefined}
              onChange={(variable_key) => {
                link({ variable_key, name: '' })
                setName(undefined)
              }}
            />
          )}
          <div className="flex items-end gap-2">
            <div className="min-w-0 flex-1">
              <TextField
                inset
                hideLabel
                size="sm"
                label={t('field.name', 'Name of a new field')}
                placeholder={t('field.name', 'Name of a new field')}
                maxLength={100}
                // oxlint-disable-next-line jsx-a11y/no-autofocus -- the person has just asked for it
                autoFocus
                value={name}
                onChange={setName}
                onKeyDown={(event: KeyboardEvent) => event.key === 'Enter' && add()}
              />
            </div>
            <Button size="sm" loading={create.isPending} disabled={!name.trim()} onClick={add}>
              {t('field.create', 'Create')}
            </Button>
          </div>
        </>
      )}
    </InspectorSection>
  )
}
