import { useQuery, useQueryClient } from '@tanstack/react-query'
import { CalendarPlus, DoorOpen, FileUp, Mail, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useNavigate, useParams } from 'react-router'
import { useHrCompany } from '~/modules/people/services/useHrCompany'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspaceEntities } from '~/shared/companies/useWorkspaceEntities'
import { FileDropArea } from '~/shared/files/FileDropArea'
import { RecordPage } from '~/shared/records/RecordPage'
import { RecordView } from '~/shared/records/RecordView'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { EmployeeDetails } from './EmployeeDetails'
import { HrLog } from './HrLog'
import { EndEmployment } from './Leaving'
import { staffList } from './staff'
import { employeeQuery, staffPageQuery, type WholeEmployee } from './staffData'
import { useContractReading } from './useContractReading'
import { useStaffChanges } from './useStaffChanges'
import { useToday } from '~/shared/ui/useToday'

const EnterLeave = promptPart(() => import('~/modules/people/leave/EnterLeave').then((file) => file.EnterLeave))
const AskForReview = promptPart(() => import('./AskForReview').then((file) => file.AskForReview))
const ContractReader = promptPart(() => import('./ContractReader').then((file) => file.ContractReader))

export function EmployeeScreen() {
  const { t } = useTranslation('staff')
  const { id = '' } = useParams()
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const today = useToday()
  const [company] = useHrCompany()
  const { entities } = useWorkspaceEntities()
  const { update, remove } = useStaffChanges()
  const [opened, setOpened] = useState<'ask' | 'contract' | 'end' | 'leave'>()
  const reading = useContractReading()
  const close = () => {
    setOpened(undefined)
    reading.reset()
  }
  const activate = async ({ id: started, legal_name: name }: WholeEmployee) => {
    await update.mutateAsync({ id: started, employment_status: 'active' })
    showToast({
      title: t('activate.done', 'Employee activated'),
      text: t('activate.text', '{{name}} is now active. Their days of leave are set up.', { name }),
    })
  }
  return (
    <RecordView
      query={useQuery(employeeQuery(workspaceId, id))}
      failed={t('oneFailed', 'This person’s record could not be loaded')}
      missing={t('missing', 'This record no longer exists, or you do not have access')}
      list={staffList}
    >
      {(employee) => (
        <FileDropArea
          isOn={opened === undefined}
          onFiles={([file]) => {
            if (file) reading.mutate({ employee, file })
            setOpened('contract')
          }}
        >
          <RecordPage
            kind="employee"
            id={employee.id}
            title={employee.legal_name}
            mark={<Avatar name={employee.legal_name} url={employee.avatar_url} size={36} />}
            list={staffList}
            readPage={(state) => queryClient.fetchQuery(staffPageQuery(workspaceId, state, company, entities))}
            actions={
              <>
                <Button icon={FileUp} onClick={() => setOpened('contract')}>
                  {t('reader.open', 'Read a contract')}
                </Button>
                {employee.employment_status === 'onboarding' &&
                  !(employee.start_date && employee.start_date > today) && (
                    <Button variant="primary" loading={update.isPending} onClick={() => activate(employee)}>
                      {t('activate.open', 'Activate')}
                    </Button>
                  )}
              </>
            }
            menu={[
              employee.employment_status !== 'terminated' &&
                employee.user_id !== userId && {
                  label: t('leave:enter', 'Enter leave'),
                  icon: CalendarPlus,
                  onSelect: () => setOpened('leave'),
                },
              { label: t('ask.open', 'Ask to review details'), icon: Mail, onSelect: () => setOpened('ask') },
              employee.employment_status !== 'terminated' && {
                label: t('lastDay.open', 'End employment'),
                icon: DoorOpen,
                onSelect: () => setOpened('end'),
              },
              'line',
              {
                label: t('common:delete', 'Delete'),
                icon: Trash2,
                danger: true,
                onSelect: () => remove.mutate([employee.id], { onSuccess: () => void navigate(staffList.href) }),
              },
            ]}
            details={
              <EmployeeDetails
                key={employee.id}
                employee={employee}
                save={(changes) => update.mutateAsync({ ...changes, id: employee.id })}
              />
            }
          >
            <HrLog employeeId={employee.id} />
          </RecordPage>
          {opened === 'leave' && <EnterLeave employeeId={employee.id} onClose={close} />}
          {opened === 'ask' && <AskForReview people={[employee]} onClose={close} />}
          {opened === 'end' && (
            <EndEmployment
              employee={employee}
              save={(changes) => update.mutateAsync({ ...changes, id: employee.id })}
              onClose={close}
            />
          )}
          {opened === 'contract' && <ContractReader employee={employee} reading={reading} onClose={close} />}
        </FileDropArea>
      )}
    </RecordView>
  )
}
