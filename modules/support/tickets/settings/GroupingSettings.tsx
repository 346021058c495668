import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ticketGroupQueries } from '~/modules/support/tickets/groups/ticketGroups'
import { FormSection } from '~/shared/ui/FormSection'
import { NumberField } from '~/shared/ui/NumberField'
import { QueryView } from '~/shared/ui/QueryView'
import { SaveBar } from '~/shared/ui/SaveBar'
import { groupingSettingsQuery, saveGroupingSettings, type GroupingOptions } from './groupingSettings'

/** When tickets count as alike, and how many of them are urgent. */
export function GroupingSettings() {
  const { t } = useTranslation('support')
  const settings = useQuery(groupingSettingsQuery(useWorkspaceId()))
  return (
    <FormSection
      title={t('settingsPages.similar', 'Similar tickets')}
      text={t(
        'grouping.text',
        '“Find similar” compares the words of open tickets and puts those together that say the same.',
      )}
    >
      <QueryView query={settings} size="panel">
        {(saved) => <Fields saved={saved} />}
      </QueryView>
    </FormSection>
  )
}

function Fields({ saved }: { saved: GroupingOptions }) {
  const { t } = useTranslation('support')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const [typed, setTyped] = useState<Partial<GroupingOptions>>({})
  const options = { ...saved, ...typed }
  const change = (part: Partial<GroupingOptions>) => setTyped((now) => ({ ...now, ...part }))
  const save = useMutation({
    mutationFn: () => saveGroupingSettings(workspaceId, typed),
    meta: { failureTitle: t('i18n.failedToSaveGroupingSettings', 'Failed to save grouping settings') },
    onSuccess: async () => {
      await Promise.all(ticketGroupQueries.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
      setTyped({})
    },
  })
  return (
    <form action={() => save.mutate()} className="col-span-full grid gap-4 sm:grid-cols-2">
      <div className="col-span-full max-w-64">
        <NumberField
          label={t('grouping.threshold', 'Words in common, in per cent')}
          help={t('grouping.thresholdHelp', 'Fewer finds more, and more that does not belong together')}
          min={10}
          max={90}
          value={Math.round(options.similarity_threshold * 100)}
          onChange={(percent) => percent && change({ similarity_threshold: percent / 100 })}
        />
      </div>
      <NumberField
        label={t('grouping.escalate', 'More urgent from … tickets on')}
        min={2}
        max={1000}
        value={options.escalate_from}
        onChange={(count) => count && change({ escalate_from: count })}
      />
      <NumberField
        label={t('grouping.warn', 'Warn from … tickets on')}
        min={2}
        max={1000}
        value={options.warn_from}
        onChange={(count) => count && change({ warn_from: count })}
      />
      <div className="col-span-full">
        <SaveBar
          isChanged={JSON.stringify(options) !== JSON.stringify(saved)}
          loading={save.isPending}
          onDiscard={() => setTyped({})}
        />
      </div>
    </form>
  )
}
