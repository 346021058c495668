import { useQuery } from '@tanstack/react-query'
import { ClipboardCheck, ListChecks } from 'lucide-react'
import { useState } from 'react'
import { ChecklistDialog } from '~/modules/people/safety/dialogs/ChecklistDialog'
import { InspectionSheet } from '~/modules/people/safety/dialogs/InspectionSheet'
import { StartInspection } from '~/modules/people/safety/dialogs/StartInspection'
import { ResultBadge } from '~/modules/people/safety/ResultBadge'
import { inspectionsQuery, type Inspection } from '~/modules/people/safety/safetyData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Person } from '~/shared/people/Person'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import { RowText, SafetyList } from './SafetyList'

/** What was inspected, and what it came to. */
export function Inspections() {
  const { t } = useTranslation('safety')
  const [opened, setOpened] = useState<'new' | 'checklists' | Inspection>()
  const close = () => setOpened(undefined)
  return (
    <>
      <SafetyList
        label={t('inspections', 'Inspections')}
        query={useQuery(inspectionsQuery(useWorkspaceId()))}
        add={{ label: t('inspection.start', 'Start an inspection'), onClick: () => setOpened('new') }}
        other={
          <Button icon={ListChecks} onClick={() => setOpened('checklists')}>
            {t('checklist.title', 'Checklists')}
          </Button>
        }
        empty={{
          icon: ClipboardCheck,
          title: t('inspection.empty', 'No inspections yet'),
          text: t('inspection.use', 'Write a checklist, and go through it where people work'),
        }}
      >
        {(inspection) => (
          <>
            <RowText title={inspection.title} text={inspection.site?.name} onOpen={() => setOpened(inspection)} />
            <span className="max-md:hidden">
              <Person id={inspection.conducted_by} />
            </span>
            <span className="text-muted-foreground max-sm:hidden">
              <Day value={inspection.completed_at ?? inspection.created_at} />
            </span>
            <ResultBadge inspection={inspection} />
          </>
        )}
      </SafetyList>
      {opened === 'new' && <StartInspection onClose={close} />}
      {opened === 'checklists' && <ChecklistDialog onClose={close} />}
      {typeof opened === 'object' && <InspectionSheet inspection={opened} onClose={close} />}
    </>
  )
}
