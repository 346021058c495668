import { useMutation } from '@tanstack/react-query'
import { useFeatureFlag } from '~/packages/core/rights/useFeatureFlags'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction, type FunctionAnswer } from '~/packages/db/callFunction'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import type { ManagedPlaces } from './useManagedPlaces'

export type Suggestion = FunctionAnswer<'ai-organize-templates'>['suggestions'][number]

/** More would make a list that nobody reads. */
const most = 200

/** Asks where templates belong. Only what would change something comes back. */
export function useAiOrganizeTemplates({ workspaceId, collections, categories }: ManagedPlaces) {
  const { t, i18n } = useTranslation('templates')
  const { enabled } = useFeatureFlag('ai.editor_organize')
  const { mutate, ...analysis } = useMutation({
    mutationFn: async (listed: CanvasTemplate[]) => {
      const templates = listed.slice(0, most)
      const known = collections.data ?? []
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
        existingTags: [...new Set(templates.flatMap(({ tags }) => tags ?? []))],
        language: i18n.language,
      })
      const placeOf = new Map(
        templates.map(({ id, category }) => [id, known.find(({ name }) => name === category)?.id]),
      )
      const suggestions = answer.suggestions
        .map((one) => (one.collection_id === placeOf.get(one.template_id) ? { ...one, collection_id: undefined } : one))
        .filter(({ collection_id, tags }) => collection_id || tags.length > 0)
      return { suggestions, isPlain: answer.source === 'words' }
    },
    meta: { failureTitle: t('organizeFailed', 'AI organise failed') },
  })
  return { isOffered: enabled, analyze: mutate, ...analysis }
}
