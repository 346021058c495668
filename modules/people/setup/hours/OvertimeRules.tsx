import { useQuery } from '@tanstack/react-query'
import { Clock, Plus } from 'lucide-react'
import { useState } from 'react'
import { SetupRow } from '~/modules/people/services/SetupRow'
import { useRows } from '~/modules/people/services/useRows'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { OvertimeRuleDialog } from './OvertimeRuleDialog'
import { Tracker } from './Tracker'

const rulesQuery = (workspaceId: string) =>
  backendQuery(['overtime-rules', workspaceId, 'all'], () =>
    backendClient.from('overtime_rules').select().eq('workspace_id', workspaceId).order('name'),
  )
export type OvertimeRule = AnswerOf<typeof rulesQuery>[number]

/** From which hours on people work overtime, by country. */
export function OvertimeRules() {
  const { t, i18n } = useTranslation('hrSetup')
  const query = useQuery(rulesQuery(useWorkspaceId()))
  const { remove } = useRows('overtime_rules')
  const [opened, setOpened] = useState<OvertimeRule | 'new'>()
  const add = (
    <Button icon={Plus} onClick={() => setOpened('new')}>
      {t('hours.new', 'New rule')}
    </Button>
  )
  const countries = new Intl.DisplayNames(i18n.language, { type: 'region' })
  return (
    <>
      <QueryView
        query={query}
        errorTitle={t('hours.failed', 'The rules for working time could not be loaded')}
        empty={
          <EmptyState
            icon={Clock}
            title={t('hours.empty', 'No rules for overtime yet')}
            text={t('hours.use', 'With one, people are told before they work longer than agreed')}
            actions={add}
          />
        }
      >
        {(rules) => (
          <div className="grid gap-4">
            <div className="flex justify-end">{add}</div>
            <ul className="divide-y rounded-lg border bg-card">
              {rules.map((rule) => (
                <SetupRow
                  key={rule.id}
                  name={rule.name}
                  text={[
                    countries.of(rule.country_code),
                    rule.daily_threshold_hours !== null &&
                      t('hours.fromDay', 'Overtime from {{hours}} h a day', { hours: rule.daily_threshold_hours }),
                    rule.weekly_threshold_hours !== null &&
                      t('hours.fromWeek', 'Overtime from {{hours}} h a week', { hours: rule.weekly_threshold_hours }),
                  ]
                    .filter(Boolean)
                    .join(' · ')}
                  onEdit={() => setOpened(rule)}
                  onDelete={() => remove.mutate(rule.id)}
                />
              ))}
            </ul>
          </div>
        )}
      </QueryView>
      <Tracker />
      {opened && (
        <OvertimeRuleDialog rule={opened === 'new' ? undefined : opened} onClose={() => setOpened(undefined)} />
      )}
    </>
  )
}
