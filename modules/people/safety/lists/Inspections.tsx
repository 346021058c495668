/*
 * Lists inspections with their result, day, site and person, and leads to three views: starting an
 * inspection, managing checklists and reading one inspection. A single state holds either a word
 * for one of the two dialogs or the clicked inspection itself, so at most one view is open at a
 * time. SafetyList draws the table and places the checklist button beside the one that adds.
 */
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
import { RowButton } from '~/shared/ui/RowButton'
import { SafetyList } from './SafetyList'

/** What was inspected, and what it came to. */
export function Inspections() {
  const { t } = useTranslation('safety')
  // The two words and the object are told apart at the end of the component: the words by
  // comparison, the inspection by typeof, which is “object” for a row but “undefined” when nothing
  // is open. The sheet gets the row as it was when it was clicked.
  const [opened, setOpened] = useState<'new' | 'checklists' | Inspection>()
  const close = () => setOpened(undefined)
  // A finished inspection counts by the day it was completed, an unfinished one by the day it was
  // created. One created on the 3rd and completed on the 5th shows the 5th; until then it shows
  // the 3rd. The column sorts by this same value, so order and display agree.
  const dayOf = ({ completed_at, created_at }: Inspection) => completed_at ?? created_at
  const day = (inspection: Inspection) => <Day value={dayOf(inspection)} />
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
        nameOf={({ title }) => title}
        columns={[
          {
            id: 'name',
            label: t('inspection.one', 'Inspection'),
            width: 240,
            grow: 2,
            sortBy: ({ title }) => title,
            cell: (inspection) => <RowButton onClick={() => setOpened(inspection)}>{inspection.title}</RowButton>,
          },
          {
            id: 'result',
            label: t('inspection.result', 'Result'),
            width: 160,
            stays: true,
            // Sorts by the score alone, although the badge is given the whole inspection and may
            // show more than the score.
            sortBy: ({ score }) => score,
            cell: (inspection) => <ResultBadge inspection={inspection} />,
          },
          { id: 'day', label: t('inspection.day', 'Day'), width: 100, stays: true, sortBy: dayOf, cell: day },
          {
            id: 'site',
            label: t('site.one', 'Site'),
            width: 150,
            // The site can be missing, so the access is optional here, in the cell and in the
            // detail of the list row.
            sortBy: ({ site }) => site?.name,
            cell: ({ site }) => site?.name,
          },
          {
            id: 'person',
            label: t('inspection.by', 'Carried out by'),
            width: 160,
            // Without a person the cell stays empty, as Person is rendered only with an id. The
            // column has no sortBy because the row holds an id and not a name to order by.
            cell: ({ conducted_by }) => conducted_by && <Person id={conducted_by} />,
          },
        ]}
        listRow={(inspection) => ({
          // Sets the same state as the title button in the table, so both layouts open the same
          // sheet.
          onOpen: () => setOpened(inspection),
          title: inspection.title,
          end: day(inspection),
          detail: inspection.site?.name,
          badge: <ResultBadge inspection={inspection} />,
        })}
      />
      {opened === 'new' && <StartInspection onClose={close} />}
      {opened === 'checklists' && <ChecklistDialog onClose={close} />}
      {typeof opened === 'object' && <InspectionSheet inspection={opened} onClose={close} />}
    </>
  )
}
