import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useFeatureFlag } from '~/packages/core/rights/useFeatureFlags'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction, type FunctionAnswer } from '~/packages/db/callFunction'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import type { ManagedPlaces } from './useManagedPlaces'

export type Suggestion = FunctionAnswer<'ai-organize-templates'>['suggestions'][number]

/** So many are looked at in one question, and a longer list of proposals nobody would read. */
const most = 200

/** Asks where templates belong. Only what would change something comes back. */
export function useAiOrganizeTemplates({ workspaceId, collections, categories }: ManagedPlaces) {
  const { t, i18n } = useTranslation('templates')
  const { enabled } = useFeatureFlag('ai.editor_organize')
  /** How many templates were looked at so far. */
  const [seen, setSeen] = useState(0)
  const known = collections.data ?? []
  async function ask(templates: CanvasTemplate[]) {
    const answer = await callFunction('ai-organize-templates', {
      workspaceId,
      templates: templates.map(({ id, name, description, tags, original }) => ({
        id,
        name,
        description: description ?? null,
        tags: tags ?? [],
        type: 'design',
        width: original.width,
        height: original.height,
      })),
      collections: known.map(({ id, name, description, category_id }) => ({
        id,
        name,
        description,
        category: categories.data?.find((category) => category.id === category_id)?.name,
      })),
      existingTags: [...new Set(templates.flatMap(({ tags }) => tags ?? []))].slice(0, 500),
      language: i18n.language,
    })
    const placeOf = new Map(templates.map(({ id, category }) => [id, known.find(({ name }) => name === category)?.id]))
    const suggestions = answer.suggestions
      .map((one) => (one.collection_id === placeOf.get(one.template_id) ? { ...one, collection_id: undefined } : one))
      .filter(({ collection_id, tags }) => collection_id || tags.length > 0)
    return { suggestions, isPlain: answer.source === 'words' }
  }
  const { mutate, ...analysis } = useMutation({
    mutationFn: async (read: () => Promise<CanvasTemplate[]>) => {
      setSeen(0)
      const templates = await read()
      const suggestions: Suggestion[] = []
      let isPlain = false
      for (let from = 0; from < templates.length && suggestions.length < most; from += most) {
        // oxlint-disable-next-line no-await-in-loop -- the rest only waits for its turn
        const answer = await ask(templates.slice(from, from + most))
        suggestions.push(...answer.suggestions)
        isPlain = answer.isPlain
        setSeen(Math.min(from + most, templates.length))
      }
      return { suggestions, isPlain }
    },
    meta: { failureTitle: t('organizeFailed', 'AI organise failed') },
  })
  return { isOffered: enabled, analyze: mutate, seen, ...analysis }
}
