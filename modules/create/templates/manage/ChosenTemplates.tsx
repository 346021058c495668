import { useMutation } from '@tanstack/react-query'
import { CopyPlus, EyeOff, FolderInput, ListChecks, Send, Tags } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { readWaitingFiles } from '~/modules/create/services/projects/readWaitingFiles'
import { callFunction } from '~/packages/db/callFunction'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import { placesTo } from '~/shared/drawing/templates/templateTaxonomy'
import { showFailure } from '~/shared/notices/showFailure'
import { SelectionBar, type SelectionAction } from '~/shared/ui/SelectionBar'
import { showToast } from '~/shared/ui/showToast'
import type { useMultiSelection } from '~/shared/ui/useMultiSelection'
import { TagDialog } from './TagDialog'
import { TargetDialog, type TemplateTarget } from './TargetDialog'
import type { ManagedPlaces } from './useManagedPlaces'
import { type TemplateMoves, useRefreshTemplates } from './useTemplateMoves'

const atOnce = 100

/** Lets colleagues have templates as they are now, or takes them back. */
export function usePublishTemplates(onDone?: () => void) {
  const { t } = useTranslation('templates')
  const refresh = useRefreshTemplates()
  return useMutation({
    mutationFn: async ({ ids, publish }: { ids: string[]; publish: boolean }) => {
      for (let from = 0; from < ids.length; from += atOnce) {
        const some = ids.slice(from, from + atOnce)
        // oxlint-disable-next-line no-await-in-loop -- the pages of each are written anew
        if (publish) await readWaitingFiles(some)
        // oxlint-disable-next-line no-await-in-loop
        await callFunction('save-template', { ids: some, publish })
      }
    },
    onSuccess: (_done, { ids, publish }) => {
      const count = ids.length
      showToast({
        title: publish
          ? t('manyPublished', {
              defaultValue_one: '{{count}} template published',
              defaultValue_other: '{{count}} templates published',
              count,
            })
          : t('takenBack', {
              defaultValue_one: '{{count}} template moved to draft',
              defaultValue_other: '{{count}} templates moved to draft',
              count,
            }),
      })
      onDone?.()
    },
    onSettled: refresh,
    meta: { failureTitle: t('notAllPublished', 'Some templates could not be changed') },
  })
}

function useCopyTemplates(onDone: () => void) {
  const { t } = useTranslation('templates')
  const refresh = useRefreshTemplates()
  return useMutation({
    mutationFn: async ({ copies, target }: { copies: { id: string; from: string }[]; target: TemplateTarget }) => {
      const place = { workspace_id: target.workspaceId, collection_id: target.id }
      for (let from = 0; from < copies.length; from += atOnce)
        // oxlint-disable-next-line no-await-in-loop -- each takes its pictures along
        await callFunction('copy-templates', { ...place, copies: copies.slice(from, from + atOnce) })
    },
    onSuccess: (_done, { copies, target }) => {
      showToast({
        title: t('copied', {
          defaultValue_one: '{{count}} template copied to “{{name}}”',
          defaultValue_other: '{{count}} templates copied to “{{name}}”',
          count: copies.length,
          name: target.name,
        }),
      })
      onDone()
    },
    onSettled: refresh,
    meta: { failureTitle: t('notCopied', 'The templates could not be copied') },
  })
}

type Props = {
  selection: ReturnType<typeof useMultiSelection>
  /** Those that have been read. */
  templates: CanvasTemplate[]
  places: ManagedPlaces
  moves: TemplateMoves
  onChooseAll: () => Promise<void>
}

/** What can be done with several templates at once. */
export function ChosenTemplates({ selection, templates, places, moves, onChooseAll }: Props) {
  const { t } = useTranslation('templates')
  const [asked, setAsked] = useState<'tag' | 'move' | 'copy'>()
  const [isReading, setReading] = useState(false)
  const done = () => {
    setAsked(undefined)
    selection.deselectAll()
  }
  const publishing = usePublishTemplates(selection.deselectAll)
  const copying = useCopyTemplates(done)
  const ids = selection.selectedArray
  // Sent again, they are still the same copies.
  const [copyIds] = useState(() => new Map<string, string>())
  const copiesOf = (wanted: string[], { id }: TemplateTarget) =>
    wanted.map((from) => {
      const key = `${from} ${id}`
      copyIds.set(key, copyIds.get(key) ?? crypto.randomUUID())
      return { from, id: copyIds.get(key)! }
    })
  const drafts = templates.filter(({ id, isDraft }) => isDraft && selection.isSelected(id)).map(({ id }) => id)
  const given = ids.filter((id) => !drafts.includes(id))
  const act = (publish: boolean) => ({
    label: publish ? t('publish', 'Publish') : t('takeBack', 'Move to draft'),
    icon: publish ? Send : EyeOff,
    loading: publishing.isPending && publishing.variables.publish === publish,
    onSelect: () => publishing.mutate({ ids: publish ? drafts : given, publish }),
  })
  const actions: SelectionAction[] = [
    act(drafts.length > 0),
    { label: t('tag', 'Tag'), icon: Tags, onSelect: () => setAsked('tag') },
    { label: t('moveTo', 'Move to…'), icon: FolderInput, onSelect: () => setAsked('move') },
    { label: t('copyTo', 'Copy to…'), icon: CopyPlus, onSelect: () => setAsked('copy') },
    ...(drafts.length > 0 && given.length > 0 ? [act(false)] : []),
    {
      label: t('chooseAll', 'Select all'),
      icon: ListChecks,
      loading: isReading,
      onSelect: () => {
        setReading(true)
        void onChooseAll()
          .catch((error: unknown) => showFailure(error, t('moreFailed', 'More templates could not be loaded')))
          .finally(() => setReading(false))
      },
    },
  ]
  return (
    <>
      <SelectionBar count={selection.count} actions={actions} onClear={selection.deselectAll} />
      {asked === 'tag' && (
        <TagDialog ids={ids} collectionId={places.collection?.id} tag={moves.tag} onClose={() => setAsked(undefined)} />
      )}
      {asked === 'move' && (
        <TargetDialog
          title={t('moveTemplates', 'Move templates')}
          act={t('move', 'Move')}
          placeId={places.collection?.id}
          onChoose={({ id }) => {
            const target = placesTo(places.tree, (place) => place.id === id).at(-1)
            if (target) moves.move.mutate({ ids, target })
            setAsked(undefined)
          }}
          onClose={() => setAsked(undefined)}
        />
      )}
      {asked === 'copy' && (
        <TargetDialog
          isAnywhere
          title={t('copyTemplates', 'Copy templates')}
          act={t('copy', 'Copy')}
          loading={copying.isPending}
          onChoose={(target) => copying.mutate({ copies: copiesOf(ids, target), target })}
          onClose={() => setAsked(undefined)}
        />
      )}
    </>
  )
}
