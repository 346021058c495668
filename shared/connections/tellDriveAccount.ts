import { translations } from '~/packages/core/translations'
import { callFunction } from '~/packages/db/callFunction'
import { showToast } from '~/shared/ui/showToast'

/** Says whose Google Drive was connected: people have several accounts there. */
export async function tellDriveAccount(workspaceId: string): Promise<void> {
  const answer = await callFunction('google-drive-oauth', { action: 'check-connection', workspaceId })
  const email = answer.connection?.accountEmail
  if (!email) return
  const title = translations.t('common:i18n.connectedToGoogleDriveAs', 'Connected to Google Drive as {{email}}', {
    email,
  })
  showToast({ title })
}
