import { useQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { timePeopleQuery } from '~/modules/people/services/timePeople'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { timeAddress } from './timeData'

type Props = { beside?: ReactNode; actions?: ReactNode; children: ReactNode }

/** The pages of working time. Who leads nobody has no team to look at. */
export function TimePage({ beside, actions, children }: Props) {
  const { t } = useTranslation('time')
  const navigate = useNavigate()
  const { pathname } = useLocation()
  const { data: people = [] } = useQuery(timePeopleQuery(useWorkspaceId()))
  const leads = people.some(({ is_me }) => !is_me)
  const own = { value: timeAddress, label: t('tab.own', 'My time') }
  const reports = { value: `${timeAddress}/reports`, label: t('tab.reports', 'Reports') }
  const tabs = leads
    ? [
        own,
        { value: `${timeAddress}/team`, label: t('tab.team', 'Team') },
        reports,
        { value: `${timeAddress}/review`, label: t('tab.review', 'Review') },
      ]
    : [own, reports]
  return (
    <Page title={t('nav:myTime', 'My time')} ground="sheet" scrolls={false} beside={beside} actions={actions}>
      <Tabs
        isPageWide
        label={t('nav:myTime', 'My time')}
        tabs={tabs}
        value={pathname}
        onChange={(next) => void navigate(next, { replace: true })}
      />
      <div className="scroll-region">{children}</div>
    </Page>
  )
}
