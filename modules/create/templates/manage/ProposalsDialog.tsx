import { useMutation } from '@tanstack/react-query'
import { Sparkles } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { MissingAI } from '~/shared/connections/MissingAI'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { showToast } from '~/shared/ui/showToast'
import { Skeleton } from '~/shared/ui/Skeleton'
import { arrangeTemplates, type Arrangement } from './manageData'
import { type Suggestion, useAiOrganizeTemplates } from './useAiOrganizeTemplates'
import type { ManagedPlaces } from './useManagedPlaces'
import { useRefreshTemplates } from './useTemplateMoves'

type Props = {
  places: ManagedPlaces
  templates: CanvasTemplate[]
  /** Reads those that the list has not shown yet, too. */
  readAll: () => Promise<CanvasTemplate[]>
  onClose: () => void
}

/** Proposals for the order of a collection, each with its reason. Only what stays ticked is done, and can be undone. */
export function ProposalsDialog({ places, templates, readAll, onClose }: Props) {
  const { t, i18n } = useTranslation('templates')
  const refresh = useRefreshTemplates()
  const { analyze, seen, data, isError } = useAiOrganizeTemplates(places)
  const [refused, setRefused] = useState<ReadonlySet<string>>(new Set())
  const ask = useEffectEvent(() => analyze(readAll))
  useEffect(() => ask(), [])
  const list = (words: string[]) => new Intl.ListFormat(i18n.language).format(words)
  const nameOf = (id: string | undefined) => places.collections.data?.find((one) => one.id === id)?.name
  const templateOf = (id: string) => templates.find((one) => one.id === id)

  const undo = useMutation({
    mutationFn: arrangeTemplates,
    onSettled: refresh,
    meta: { failureTitle: t('notUndone', 'The changes could not be undone') },
  })
  const accepted = (data?.suggestions ?? []).filter(({ template_id }) => !refused.has(template_id))
  const apply = useMutation({
    mutationFn: () =>
      arrangeTemplates(
        accepted.map(({ template_id: id, collection_id, tags }): Arrangement => {
          const category = nameOf(collection_id)
          return {
            id,
            ...(category && { category }),
            ...(tags.length > 0 && { tags: [...(templateOf(id)?.tags ?? []), ...tags] }),
          }
        }),
      ),
    onSuccess: (former) => {
      const title = t('applied', {
        defaultValue_one: '{{count}} change applied',
        defaultValue_other: '{{count}} changes applied',
        count: former.length,
      })
      showToast({ title, action: { label: t('common:undo', 'Undo'), onClick: () => undo.mutate(former) } })
      onClose()
    },
    onSettled: refresh,
    meta: { failureTitle: t('notApplied', 'The changes could not be applied') },
  })
  const reasonOf = ({ reason, words, isOfSize }: Suggestion) =>
    reason ||
    [
      words.length > 0 && t('sharedWords', 'Has “{{words}}” in common with it', { words: list(words) }),
      isOfSize && t('sharedSize', 'Same size as others there'),
    ]
      .filter(Boolean)
      .join('. ') ||
    t('sharedTags', 'Its name says so')
  const actOf = ({ collection_id, tags }: Suggestion) =>
    [
      collection_id && t('toPlace', 'To “{{name}}”', { name: nameOf(collection_id) }),
      tags.length > 0 && t('withTags', 'Tag {{tags}}', { tags: list(tags) }),
    ]
      .filter(Boolean)
      .join(' · ')
  return (
    <Dialog
      title={t('organize', 'Sort with AI')}
      onClose={onClose}
      action={
        data?.suggestions.length
          ? {
              label: t('apply', {
                defaultValue_one: 'Apply {{count}} change',
                defaultValue_other: 'Apply {{count}} changes',
                count: accepted.length,
              }),
              disabled: accepted.length === 0,
              loading: apply.isPending,
              onClick: () => apply.mutate(),
            }
          : undefined
      }
    >
      {data?.isPlain && (
        <div className="pb-3">
          <MissingAI
            text={t(
              'organizePlain',
              'AI is not available here yet, so these suggestions follow shared words and sizes.',
            )}
          />
        </div>
      )}
      {isError ? (
        <ErrorState title={t('organizeFailed', 'AI organise failed')} onRetry={() => analyze(readAll)} />
      ) : !data ? (
        <>
          {seen > 0 && (
            <output className="mb-3 block text-sm text-muted-foreground">
              {t('organizeSeen', {
                defaultValue_one: '{{count}} template looked at',
                defaultValue_other: '{{count}} templates looked at',
                count: seen,
              })}
            </output>
          )}
          <Skeleton rows={6} size="panel" />
        </>
      ) : data.suggestions.length === 0 ? (
        <EmptyState
          size="panel"
          icon={Sparkles}
          title={t('inOrder', 'Nothing to change')}
          text={t('inOrderText', 'No better collection or tag was found for these templates.')}
        />
      ) : (
        <ul className="-my-2 divide-y">
          {data.suggestions.map((suggestion) => {
            const { template_id: id } = suggestion
            return (
              <li key={id} className="py-2.5">
                <Checkbox
                  label={templateOf(id)?.name ?? ''}
                  help={`${actOf(suggestion)} – ${reasonOf(suggestion)}`}
                  value={!refused.has(id)}
                  onChange={(isOn) => {
                    const next = new Set(refused)
                    if (isOn) next.delete(id)
                    else next.add(id)
                    setRefused(next)
                  }}
                />
              </li>
            )
          })}
        </ul>
      )}
    </Dialog>
  )
}
