import { useQuery } from '@tanstack/react-query'
import { CalendarOff, Plus, SlidersHorizontal } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { employeesAddress, hrSetupAddress } from '~/shared/people/employee'
import { EntityScopeSelect } from '~/modules/people/services/EntityScopeSelect'
import { SideButton } from '~/shared/ui/SideButton'
import { useHrCompany } from '~/modules/people/services/useHrCompany'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { EnterLeave } from './EnterLeave'
import { LeaveBalances } from './LeaveBalances'
import { leavePeopleQuery, type LeavePerson } from './leaveData'
import { LeaveMonth } from './LeaveMonth'
import { LeaveSheet } from './LeaveSheet'
import { useOpenedLeave } from './useOpenedLeave'
import { WaitingLeave } from './WaitingLeave'

/** Leave of the whole company: what waits, who is away, and what everybody has left. */
export function LeaveScreen() {
  const { t } = useTranslation('leave')
  const navigate = useNavigate()
  const [company] = useHrCompany()
  const query = useQuery(leavePeopleQuery(useWorkspaceId()))
  const { opened, isMissing, open, close } = useOpenedLeave()
  const [isEntering, setEntering] = useState(false)
  const isIn = ({ entity_id }: LeavePerson) =>
    company === 'all' || (company === 'unassigned' ? !entity_id : entity_id === company)
  return (
    <Page
      title={t('title', 'Leave Management')}
      actions={
        <>
          <EntityScopeSelect />
          <SideButton
            icon={SlidersHorizontal}
            label={t('configure', 'Configure policies')}
            onClick={() => void navigate(hrSetupAddress)}
          />
          {Boolean(query.data?.length) && (
            <HeaderButton icon={Plus} label={t('enter', 'Enter leave')} onClick={() => setEntering(true)} />
          )}
        </>
      }
    >
      <QueryView
        query={query}
        errorTitle={t('failed', 'Leave could not be loaded')}
        empty={
          <EmptyState
            icon={CalendarOff}
            title={t('nobody', 'Nobody works here yet')}
            text={t('nobodyText', 'Add people first. They can then ask for leave')}
            actions={
              <Button onClick={() => void navigate(employeesAddress)}>{t('toEmployees', 'Go to Employees')}</Button>
            }
          />
        }
      >
        {(people) => (
          <div className="grid gap-5">
            {isMissing && (
              <output className="text-sm text-muted-foreground">
                {t('missing', 'This request no longer exists, or you do not have access')}
              </output>
            )}
            <WaitingLeave onOpen={open} />
            <LeaveMonth people={people.filter(isIn)} onOpen={open} />
            <LeaveBalances people={people.filter(isIn)} />
          </div>
        )}
      </QueryView>
      {opened && <LeaveSheet request={opened} onClose={close} />}
      {isEntering && <EnterLeave onClose={() => setEntering(false)} />}
    </Page>
  )
}
