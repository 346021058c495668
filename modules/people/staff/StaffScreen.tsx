import { comma } from '~/packages/core/languages/comma'
import { useQuery } from '@tanstack/react-query'
import { Mail, PencilLine, Plus, Trash2, Upload, Users } from 'lucide-react'
import { useState } from 'react'
import { SideButton } from '~/shared/ui/SideButton'
import { employeeAddress, employmentTypes } from '~/shared/people/employee'
import { EntityScopeSelect } from '~/modules/people/services/EntityScopeSelect'
import { useHrCompany } from '~/modules/people/services/useHrCompany'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspaceEntities } from '~/shared/companies/useWorkspaceEntities'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable } from '~/shared/records/RecordTable'
import { StatePills } from '~/shared/records/states'
import { useRecordList } from '~/shared/records/useRecordList'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { ViewChoice } from '~/shared/records/ViewChoice'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { EmploymentBadge } from './EmploymentBadge'
import { ExportStaff } from './ExportStaff'
import { OrgChart } from './OrgChart'
import { allStaff, employmentStatuses, staffList, type EmploymentStatus } from './staff'
import { PayrollRoster } from './PayrollRoster'
import { staffColumns } from './staffColumns'
import { departmentsQuery, staffCountsQuery, staffPageQuery, type ListedEmployee } from './staffData'
import { useStaffChanges } from './useStaffChanges'

const NewEmployeeDialog = nextPart(() => import('./NewEmployeeDialog').then((file) => file.NewEmployeeDialog))
const ImportStaff = nextPart(() => import('./ImportStaff').then((file) => file.ImportStaff))
const ChangeStaff = nextPart(() => import('./ChangeStaff').then((file) => file.ChangeStaff))
const AskForReview = nextPart(() => import('./AskForReview').then((file) => file.AskForReview))

type Opened = { act: 'import' } | { act: 'change' | 'ask'; people: ListedEmployee[]; clear: () => void }

export function StaffScreen() {
  const { t } = useTranslation('staff')
  const workspaceId = useWorkspaceId()
  const control = useRecordList(staffList)
  const { state, setFilter, openNew, closeNew, newWith, isNarrowed } = control
  const [company] = useHrCompany()
  const { entities } = useWorkspaceEntities()
  const page = useQuery(staffPageQuery(workspaceId, state, company, entities))
  const counts = useQuery(staffCountsQuery(workspaceId, company))
  const departments = useQuery(departmentsQuery(workspaceId)).data ?? []
  const { remove } = useStaffChanges()
  const [opened, setOpened] = useState<Opened>()
  const close = () => setOpened(undefined)
  const options = {
    department: departments.map(({ name }) => ({ value: name, label: name })),
    type: useTextOptions(employmentTypes),
  }
  const openImport = () => setOpened({ act: 'import' })
  const importButton = (
    <Button icon={Upload} onClick={openImport}>
      {t('import.open', 'Import')}
    </Button>
  )
  const isEmpty = counts.data?.all === 0

  return (
    <Page
      title={t('title', 'Employees')}
      ground="sheet"
      scrolls={false}
      actions={
        <>
          <EntityScopeSelect />
          {!isEmpty && (
            <>
              <ExportStaff />
              <SideButton icon={Upload} label={t('import.open', 'Import')} onClick={openImport} />
            </>
          )}
          <Button variant="primary" icon={Plus} onClick={() => openNew()}>
            {t('new', 'New Employee')}
          </Button>
        </>
      }
    >
      {state.view === 'table' && (
        <StatePills
          states={employmentStatuses}
          all={allStaff}
          value={(state.filters.status?.[0] as EmploymentStatus | undefined) ?? 'all'}
          onChange={(next) => setFilter('status', next === 'all' ? [] : [next])}
          counts={counts.data}
        />
      )}
      {state.view === 'chart' && <OrgChart company={company} end={<ViewChoice control={control} />} />}
      {state.view === 'payroll' && <PayrollRoster company={company} end={<ViewChoice control={control} />} />}
      {state.view === 'table' && (
        <>
          <ListBar
            control={control}
            searchLabel={t('search', 'Search people')}
            options={options}
            without={['status']}
            end={<ViewChoice control={control} />}
          />
          <RecordTable
            control={control}
            query={page}
            columns={staffColumns}
            total={isNarrowed ? undefined : counts.data?.all}
            label={t('title', 'Employees')}
            nameOf={(person) => person.legal_name}
            listRow={({ id, legal_name, avatar_url, job_title, department, employment_status }) => ({
              href: employeeAddress(id),
              mark: <Avatar name={legal_name} url={avatar_url} size={36} />,
              title: legal_name,
              detail: [job_title, department].filter(Boolean).join(comma()),
              badge: <EmploymentBadge status={employment_status} />,
            })}
            actionsFor={(people, clear) => [
              {
                label: t('change.open', 'Change'),
                icon: PencilLine,
                onSelect: () => setOpened({ act: 'change', people, clear }),
              },
              {
                label: t('ask.open', 'Ask to review details'),
                icon: Mail,
                onSelect: () => setOpened({ act: 'ask', people, clear }),
              },
              {
                label: t('common:delete', 'Delete'),
                icon: Trash2,
                onSelect: () =>
                  remove.mutate(
                    people.map(({ id }) => id),
                    { onSuccess: clear },
                  ),
              },
            ]}
            empty={
              <EmptyState
                icon={Users}
                title={t('empty', 'Add your first person')}
                text={t('use', 'Keep contracts, pay and leave in one place, and let each person see what is theirs')}
                actions={
                  <>
                    {importButton}
                    <Button variant="primary" icon={Plus} onClick={() => openNew()}>
                      {t('new', 'New Employee')}
                    </Button>
                  </>
                }
              />
            }
            noMatch={t('noMatch', 'No people match')}
            failed={t('failed', 'The list of people could not be loaded')}
          />
        </>
      )}
      {newWith !== undefined && <NewEmployeeDialog candidateId={newWith} onClose={closeNew} />}
      {opened?.act === 'import' && <ImportStaff onClose={close} />}
      {opened?.act === 'change' && <ChangeStaff people={opened.people} onDone={opened.clear} onClose={close} />}
      {opened?.act === 'ask' && <AskForReview people={opened.people} onDone={opened.clear} onClose={close} />}
    </Page>
  )
}
