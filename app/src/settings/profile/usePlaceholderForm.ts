import { useState } from 'react'
import type { TemplateField } from '~/modules/brand/services/templateFields/templateField'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { type BrandPlaceholder, isFreeInput, keptAnswer, kindOfField } from '~/shared/brand/placeholders'
import {
  useClearPlaceholderValue,
  useMyPlaceholderValues,
  useSetPlaceholderValue,
  useWorkspacePlaceholders,
} from '~/shared/brand/usePlaceholders'
import { showToast } from '~/shared/ui/showToast'

type Answer = { text: string; name?: string }
const answerOf = (value: Json | undefined): Answer => {
  const { text, name } = jsonObject(value)
  return { text: jsonText(text), name: jsonText(name) || undefined }
}

/** A named place as the form for templates asks for it. */
function fieldOf(placeholder: BrandPlaceholder): TemplateField {
  const kind = kindOfField(placeholder)
  return {
    key: placeholder.id,
    label: placeholder.name,
    group: 'profile',
    type: kind === 'qr' || kind === 'shape' ? 'text' : kind,
    required: false,
    defaultValue: null,
    elementIds: [],
  }
}

/** What the person gives to the named places of templates, above what is stored. An empty answer clears it. */
export function usePlaceholderForm() {
  const { t } = useTranslation('ui-settings')
  const workspaceId = useWorkspaceId()
  const [typed, setTyped] = useState<Record<string, Answer>>({})
  const { placeholders } = useWorkspacePlaceholders(workspaceId)
  const { valuesByPlaceholderId: stored, isLoading } = useMyPlaceholderValues(workspaceId)
  const [set, clear] = [useSetPlaceholderValue(), useClearPlaceholderValue()]
  const storedAnswer = (id: string) => answerOf(stored.get(id)?.value)
  const changed = Object.entries(typed).filter(([id, { text }]) => text.trim() !== storedAnswer(id).text)

  const save = async () => {
    const changes = changed.map(([placeholderId, { text, name }]) =>
      text.trim()
        ? set.mutateAsync({ workspaceId, placeholderId, value: keptAnswer(text.trim(), name) })
        : clear.mutateAsync({ workspaceId, placeholderId }),
    )
    // What fails is told elsewhere, and stays typed.
    const answers = await Promise.allSettled(changes)
    if (answers.some(({ status }) => status === 'rejected')) return
    setTyped({})
    showToast({ title: t('placeholders.saved', 'Your words for templates are saved') })
  }

  return {
    fields: isLoading
      ? []
      : placeholders.filter(isFreeInput).map((placeholder) => ({
          field: fieldOf(placeholder),
          ...(typed[placeholder.id] ?? storedAnswer(placeholder.id)),
          onChange: (text: string, name?: string) => setTyped((now) => ({ ...now, [placeholder.id]: { text, name } })),
        })),
    isChanged: changed.length > 0,
    isSaving: set.isPending || clear.isPending,
    save,
    discard: () => setTyped({}),
  }
}
