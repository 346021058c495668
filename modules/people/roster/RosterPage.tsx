import type { ReactNode } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { useHrRights } from '~/shared/people/useHrRights'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { rosterAddress } from './roster'

type Props = { beside?: ReactNode; actions?: ReactNode; children: ReactNode }

/** The pages of the roster. Its rules belong to HR. */
export function RosterPage({ beside, actions, children }: Props) {
  const { t } = useTranslation('roster')
  const navigate = useNavigate()
  const { pathname } = useLocation()
  const { runsHr } = useHrRights()
  return (
    <Page title={t('nav:roster', 'Roster')} ground="sheet" scrolls={false} beside={beside} actions={actions}>
      <Tabs
        isPageWide
        label={t('nav:roster', 'Roster')}
        value={pathname}
        onChange={(next) => void navigate(next, { replace: true })}
        tabs={[
          { value: rosterAddress, label: t('tab.week', 'Week') },
          { value: `${rosterAddress}/today`, label: t('tab.today', 'Today') },
          ...(runsHr ? [{ value: `${rosterAddress}/setup`, label: t('tab.setup', 'Setup') }] : []),
        ]}
      />
      {children}
    </Page>
  )
}
