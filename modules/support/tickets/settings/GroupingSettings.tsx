import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FormSection } from '~/shared/ui/FormSection'
import { NumberField } from '~/shared/ui/NumberField'
import { QueryView } from '~/shared/ui/QueryView'
import { SaveBar } from '~/shared/ui/SaveBar'
import type { TicketGroupingSettings } from './groupingSettings'
import { useTicketGroupingSettings } from './useTicketGroupingSettings'

/** When tickets count as alike, and how many of them are urgent. */
export function GroupingSettings() {
  const { t } = useTranslation('support')
  const { settings, isLoading, refetch, upsert } = useTicketGroupingSettings()
  return (
    <FormSection
      title={t('settingsPages.similar', 'Similar tickets')}
      text={t('grouping.text', '“Find similar” compares the words of open tickets and groups those that say the same.')}
    >
      <QueryView query={{ data: settings, isPending: isLoading, refetch }} size="panel">
        {(saved) => <Fields saved={saved} save={upsert} />}
      </QueryView>
    </FormSection>
  )
}

type FieldsProps = { saved: TicketGroupingSettings; save: ReturnType<typeof useTicketGroupingSettings>['upsert'] }

function Fields({ saved, save }: FieldsProps) {
  const { t } = useTranslation('support')
  const [typed, setTyped] = useState<Partial<TicketGroupingSettings>>({})
  const options = { ...saved, ...typed }
  const change = (part: Partial<TicketGroupingSettings>) => setTyped((now) => ({ ...now, ...part }))
  return (
    <form
      action={() => save.mutate(typed, { onSuccess: () => setTyped({}) })}
      className="col-span-full grid gap-4 sm:grid-cols-2"
    >
      <div className="col-span-full max-w-64">
        <NumberField
          label={t('grouping.threshold', 'Words in common (%)')}
          help={t(
            'grouping.thresholdHelp',
            'A lower share finds more tickets, but also some that do not belong together',
          )}
          decimals={0}
          min={10}
          max={90}
          value={Math.round(options.similarity_threshold * 100)}
          onChange={(percent) => percent && change({ similarity_threshold: percent / 100 })}
        />
      </div>
      <NumberField
        label={t('grouping.escalate', 'Number of tickets that raises the priority')}
        decimals={0}
        min={2}
        max={1000}
        value={options.escalate_from}
        onChange={(count) => count && change({ escalate_from: count })}
      />
      <NumberField
        label={t('grouping.warn', 'Number of tickets that shows a warning')}
        decimals={0}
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
