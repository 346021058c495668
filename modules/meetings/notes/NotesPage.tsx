import { Settings } from 'lucide-react'
import type { ReactNode } from 'react'
import { useQuery } from '@tanstack/react-query'
import { Link, Navigate, useLocation, useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { buttonVariants } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { Tooltip } from '~/shared/ui/Tooltip'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { notesProfileQuery, wasAsked } from './profile/profileData'
import { latestNotesQuery } from './recordingsData'
import { RecordButton } from './recording/RecordButton'
import { localText } from '~/packages/db/textStore'
import { keptRecordingKey, notesAddress, sharedNotesAddress } from '~/modules/meetings/services/recordingAddress'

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
  const userId = useUserId()
  const { data: own } = useQuery(notesProfileQuery(userId))
  // Whoever has come for something else is asked the next time, and nobody twice.
  const hasAim = useLocation().search !== ''
  const isNew = !hasAim && own !== undefined && !own.config?.onboarding_completed && !wasAsked(userId)
  // A first recording, their own or one of a meeting that they were in, is what they want to read.
  const { data: notes } = useQuery({ ...latestNotesQuery(useWorkspaceId(), undefined, 1), enabled: isNew })
  if (!hasAim && localText.get(keptRecordingKey)) return <Navigate to={sharedNotesAddress} replace />
  if (isNew && notes?.length === 0) return <Navigate to="/intelligence/live/welcome" replace />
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
