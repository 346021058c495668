import { type InfiniteData, useMutation, useQueryClient } from '@tanstack/react-query'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import type { TemplateCategory } from '~/shared/drawing/templates/templatesData'
import { placesTo } from '~/shared/drawing/templates/templateTaxonomy'
import { ownChange } from '~/shared/live/ownChanges'
import { failureText } from '~/shared/notices/showFailure'
import { closeToast, showToast } from '~/shared/ui/showToast'
import { arrangeTemplates, bulkTagTemplates, placeInTemplates, type Tagging } from './manageData'
import type { ManagedPlaces } from './useManagedPlaces'

/** Told until a move succeeds. */
const failedMove = 'templates not moved'

const lists = ['templates', 'template-counts', 'workspace-template-taxonomy']

export function useRefreshTemplates() {
  const queryClient = useQueryClient()
  return () => {
    const more = ['workspace-template-categories', 'workspace-template-collections', 'template-facets']
    return Promise.all([...lists, ...more].map((name) => queryClient.invalidateQueries({ queryKey: [name] })))
  }
}

type Move = { ids: string[]; target: TemplateCategory }
type Pages = InfiniteData<CanvasTemplate[]>

/** Puts templates elsewhere, and collections and categories, too. */
export function useTemplateMoves({ place, addressOf }: ManagedPlaces, deselectAll: () => void) {
  const { t } = useTranslation('templates')
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const refresh = useRefreshTemplates()

  const move = useMutation({
    mutationFn: ({ ids, target }: Move) => arrangeTemplates(ids.map((id) => ({ id, category: target.slug }))),
    // They leave the list at once, unless they still belong to what it shows; a failure puts them back.
    onMutate: async ({ ids, target }) => {
      await queryClient.cancelQueries({ queryKey: ['templates'] })
      const before = queryClient.getQueriesData<Pages>({ queryKey: ['templates'] })
      const stays = place && placesTo([place], (one) => one.id === target.id).length > 0
      const moved = new Set(ids)
      if (!stays)
        queryClient.setQueriesData<Pages>(
          { queryKey: ['templates'], type: 'active' },
          (data) => data && { ...data, pages: data.pages.map((page) => page.filter(({ id }) => !moved.has(id))) },
        )
      deselectAll()
      return { before }
    },
    onError: (error, _move, shown) => {
      for (const [key, data] of shown?.before ?? []) queryClient.setQueryData(key, data)
      const title = t('notMoved', 'The templates could not be moved, and are back in their place')
      showToast({ id: failedMove, kind: 'error', title, text: failureText(error) })
    },
    onSuccess: (_former, { ids, target }) => {
      closeToast(failedMove)
      // Only the last move offers its place.
      showToast({
        id: 'templates moved',
        title: t('moved', {
          defaultValue_one: '{{count}} template moved to “{{name}}”',
          defaultValue_other: '{{count}} templates moved to “{{name}}”',
          count: ids.length,
          name: target.name,
        }),
        action: { label: t('openPlace', 'Open'), onClick: () => void navigate(addressOf(target.id)) },
      })
    },
    onSettled: refresh,
    meta: { tellsFailure: true },
  })
  const tag = useMutation({
    mutationFn: (tagging: Tagging) => ownChange(bulkTagTemplates(tagging)),
    onSuccess: deselectAll,
    // Everything else stays as it is.
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['templates'] }),
    meta: { failureTitle: t('notTagged', 'The tags could not be changed') },
  })
  const arrange = useMutation({
    mutationFn: placeInTemplates,
    onSettled: refresh,
    meta: { failureTitle: t('placeNotMoved', 'It could not be moved there') },
  })
  return { move, tag, arrange }
}

export type TemplateMoves = ReturnType<typeof useTemplateMoves>
