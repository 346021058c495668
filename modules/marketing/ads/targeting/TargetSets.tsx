/*
 * Lists the target sets of the workspace, each with a line that sums up whom it reaches, and lets
 * those who may edit ads add, change and delete them. `editing` decides whether the dialog is open
 * and for which set. Neither the dialog nor a row changes the list itself: both write to the table
 * and invalidate the query that the list is drawn from.
 */
import { comma } from '~/packages/core/languages/comma'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { deleteRow } from '~/shared/records/changeRow'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { adPlatformNames, writeCountries } from '~/modules/marketing/ads/ads'
import { useAdPermissions } from '~/modules/marketing/ads/useAdPermissions'
import { useGenders } from './GenderField'
import { placesOf, platformsOf } from './targetSets'
import { TargetSetDialog } from './TargetSetDialog'
import { targetSetsQuery, type TargetSet } from './targetingData'

/** The target sets of the workspace. */
export function TargetSets() {
  const { t } = useTranslation('ads')
  // Decides on the buttons for adding, editing and deleting. Everybody else sees the same list
  // without them.
  const { isAdEditor } = useAdPermissions()
  const query = useQuery(targetSetsQuery(useWorkspaceId()))
  // `undefined` keeps the dialog closed, 'new' opens it empty and a set opens it filled. Closing
  // unmounts the dialog, so its form values and the id for a new set start afresh the next time.
  const [editing, setEditing] = useState<TargetSet | 'new'>()
  return (
    <FormSection
      title={t('targetSets.title', 'Target sets')}
      text={t('targetSets.text', 'Who your ads are for. Choose a set to fill in a new campaign.')}
      columns={1}
    >
      <QueryView
        query={query}
        size="panel"
        errorTitle={t('targetSets.failed', 'The target sets could not be loaded')}
        empty={<p className="text-sm text-muted-foreground">{t('targetSets.none', 'None yet')}</p>}
      >
        {(sets) => (
          <ul className="divide-y border-y">
            {sets.map((set) => (
              <Row key={set.id} set={set} canChange={isAdEditor} onEdit={() => setEditing(set)} />
            ))}
          </ul>
        )}
      </QueryView>
      {isAdEditor && (
        <div>
          <Button icon={Plus} onClick={() => setEditing('new')}>
            {t('targetSets.new', 'New target set')}
          </Button>
        </div>
      )}
      {editing && (
        <TargetSetDialog set={editing === 'new' ? undefined : editing} onClose={() => setEditing(undefined)} />
      )}
    </FormSection>
  )
}

/**
 * Each row has its own delete mutation, so only the button of the set that is being deleted shows
 * as loading.
 */
function Row({ set, canChange, onEdit }: { set: TargetSet; canChange: boolean; onEdit: () => void }) {
  const { t, i18n } = useTranslation('ads')
  const genders = useGenders()
  const queryClient = useQueryClient()
  const remove = useMutation({
    mutationFn: () => deleteRow('hub_ad_target_sets', set.id),
    // Also runs when the delete failed, so that the list shows what is really stored.
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['ad-target-sets'] }),
    meta: { failureTitle: t('targetSets.notDeleted', 'The target set could not be deleted') },
  })
  // The row is deleted only after a yes. Any other answer ends here, with nothing changed.
  const ask = async () => {
    const isSure = await askToConfirm({
      title: t('deleteTitle', 'Delete {{name}}?', { name: set.name }),
      text: t('targetSets.deleteText', 'Campaigns that were filled from it stay as they are.'),
      action: t('delete', 'Delete'),
    })
    if (isSure) remove.mutate()
  }
  // Networks, countries and gender, in this order. Empty parts are filtered out before they are
  // joined, so no dot is left standing alone: a set with no network marked begins with its
  // countries. Only the first stored gender is named, and where none is stored the lookup finds
  // nothing and that part is left out.
  const says = [
    platformsOf(set)
      .map((platform) => adPlatformNames[platform])
      .join(comma()),
    writeCountries(placesOf(set), i18n.language),
    genders[set.genders[0] ?? ''],
  ]
  return (
    <li className="flex items-center gap-2 py-2">
      <span className="min-w-0 flex-1">
        <span className="block truncate text-sm font-medium">{set.name}</span>
        <span className="block truncate text-xs text-muted-foreground">{says.filter(Boolean).join(' · ')}</span>
      </span>
      {canChange && (
        <>
          <IconButton
            icon={Pencil}
            label={t('targetSets.editNamed', 'Edit {{name}}', { name: set.name })}
            onClick={onEdit}
          />
          <IconButton
            icon={Trash2}
            label={t('targetSets.deleteNamed', 'Delete {{name}}', { name: set.name })}
            loading={remove.isPending}
            onClick={() => void ask()}
          />
        </>
      )}
    </li>
  )
}
