import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { FeatureParts } from '~/shared/nav/FeatureParts'
import { Sheet } from '~/shared/ui/Sheet'
import { Tabs } from '~/shared/ui/Tabs'
import { AwayPreferences } from './AwayPreferences'
import { EmojiPreferences } from './EmojiPreferences'
import { LookPreferences } from './LookPreferences'
import { NotificationPreferences } from './NotificationPreferences'
import { SoundPreferences } from './SoundPreferences'

const pages = ['profile', 'notifications', 'sounds', 'times', 'emoji', 'look', 'away'] as const

/** How colleagues see the person in the chat, and how the person likes it. Each choice is stored at once. */
export function ChatPreferencesSheet({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('chat')
  const workspaceId = useWorkspaceId()
  const [page, setPage] = useState<(typeof pages)[number]>('profile')
  const names = {
    profile: t('preferences.profile', 'Profile'),
    notifications: t('preferences.notifications', 'Notifications'),
    sounds: t('preferences.sounds', 'Sounds'),
    times: t('preferences.times', 'Times'),
    emoji: t('emoji', 'Emoji'),
    look: t('preferences.look', 'Look'),
    away: t('preferences.away', 'Away'),
  }
  return (
    <Sheet title={t('preferences.title', 'Chat preferences')} onClose={onClose}>
      <div className="px-4 [--ground:hsl(var(--popover))]">
        <Tabs
          label={t('preferences.title', 'Chat preferences')}
          value={page}
          onChange={setPage}
          tabs={pages.map((value) => ({ value, label: names[value] }))}
        />
      </div>
      <div className="grid gap-5 p-4">
        {page === 'profile' && <FeatureParts place="chat profile" recordId={workspaceId} />}
        {page === 'notifications' && <NotificationPreferences />}
        {page === 'sounds' && <SoundPreferences />}
        {page === 'times' && <FeatureParts place="chat times" recordId={workspaceId} />}
        {page === 'emoji' && <EmojiPreferences />}
        {page === 'look' && <LookPreferences />}
        {page === 'away' && <AwayPreferences />}
      </div>
    </Sheet>
  )
}
