import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { isFreeInput } from '~/shared/brand/placeholders'
import {
  useClearPlaceholderValue,
  useMyPlaceholderValues,
  useSetPlaceholderValue,
  useWorkspacePlaceholders,
} from '~/shared/brand/usePlaceholders'
import { showToast } from '~/shared/ui/showToast'

const wordsOf = (value: Json | undefined): string => {
  const { text } = jsonObject(value)
  return typeof text === 'string' ? text : ''
}

/** What the person writes in the named places of templates, above what is stored. An empty text clears it. */
export function usePlaceholderForm() {
  const { t } = useTranslation('ui-settings')
  const workspaceId = useWorkspaceId()
  const [typed, setTyped] = useState<Record<string, string>>({})
  const { placeholders } = useWorkspacePlaceholders(workspaceId, 'text')
  const { valuesByPlaceholderId: stored, isLoading } = useMyPlaceholderValues(workspaceId)
  const [set, clear] = [useSetPlaceholderValue(), useClearPlaceholderValue()]
  const storedWords = (id: string) => wordsOf(stored.get(id)?.value)
  const changed = Object.entries(typed).filter(([id, words]) => words.trim() !== storedWords(id))

  const save = async () => {
    const changes = changed.map(([placeholderId, words]) => {
      const text = words.trim()
      return text
        ? set.mutateAsync({ workspaceId, placeholderId, value: { text } })
        : clear.mutateAsync({ workspaceId, placeholderId })
    })
    // What fails is told elsewhere, and stays typed.
    const answers = await Promise.allSettled(changes)
    if (answers.some(({ status }) => status === 'rejected')) return
    setTyped({})
    showToast({ title: t('placeholders.saved', 'Your words for templates are saved') })
  }

  return {
    fields: isLoading
      ? []
      : placeholders.filter(isFreeInput).map(({ id, name }) => ({
          id,
          label: name,
          value: typed[id] ?? storedWords(id),
          onChange: (words: string) => setTyped((now) => ({ ...now, [id]: words })),
        })),
    isChanged: changed.length > 0,
    isSaving: set.isPending || clear.isPending,
    save,
    discard: () => setTyped({}),
  }
}
