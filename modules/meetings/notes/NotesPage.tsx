import { Settings } from 'lucide-react'
import type { ReactNode } from 'react'
import { Link, useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { buttonVariants } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { Tooltip } from '~/shared/ui/Tooltip'
import { RecordButton } from './recording/RecordButton'
import { notesAddress } from '~/modules/meetings/services/recordingAddress'

export const promisesAddress = '/intelligence/live/actions'
export const notesSettingsAddress = '/intelligence/live/settings'
export const connectionsAddress = '/intelligence/live/integrations'

const addresses = {
  overview: '/intelligence/live/overview',
  recordings: notesAddress,
  promises: promisesAddress,
  connections: connectionsAddress,
}
type View = keyof typeof addresses
type Props = { view: View; actions?: ReactNode; children: ReactNode }

/** The frame of the pages that list what was recorded and what was promised. */
export function NotesPage({ view, actions, children }: Props) {
  const { t } = useTranslation('notes')
  const navigate = useNavigate()
  const settings = t('settings', 'Settings of meeting notes')
  return (
    <Page
      title={t('nav:meetingNotes', 'Meeting notes')}
      ground="sheet"
      scrolls={false}
      actions={
        <>
          {actions}
          <Tooltip text={settings}>
            <Link
              to={notesSettingsAddress}
              aria-label={settings}
              className={classes(
                'touch-target relative inline-flex size-8 shrink-0 items-center justify-center rounded-md',
                buttonVariants.ghost,
              )}
            >
              <Settings size={16} aria-hidden />
            </Link>
          </Tooltip>
          <RecordButton />
        </>
      }
    >
      <Tabs<View>
        isPageWide
        label={t('views', 'What to show')}
        value={view}
        onChange={(next) => void navigate(addresses[next])}
        tabs={[
          { value: 'overview', label: t('overview', 'Overview') },
          { value: 'recordings', label: t('recordings', 'Recordings') },
          { value: 'promises', label: t('promises', 'Promises') },
          { value: 'connections', label: t('connections', 'Connections') },
        ]}
      />
      {children}
    </Page>
  )
}
