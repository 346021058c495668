/*
 * Stands between a drive dialog and the contents of the drive: it shows a placeholder, missing
 * settings, a request to connect or the connected account, depending on the state that
 * `useConnection` reports. Only in the connected state does it call `children`, passing the id of
 * the account, so whatever is rendered there can count on having a connection. Connecting and
 * disconnecting are mutations of the same hook, and their progress and errors feed back into the
 * buttons and texts.
 */
import { HardDrive } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { DriveType } from '~/packages/core/drives/driveFile'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { MissingSettings } from '~/shared/connections/MissingSettings'
import { tellDriveAccount } from '~/shared/connections/tellDriveAccount'
import { useConnection } from '~/shared/connections/useConnection'
import { failureText } from '~/shared/notices/showFailure'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Skeleton } from '~/shared/ui/Skeleton'
import { driveNames } from './driveNames'

type Props = {
  drive: DriveType
  /** No time to end the connection. */
  isBusy: boolean
  /**
   * A function rather than ready-made elements, because the connection id is known only after the
   * person has connected.
   */
  children: (connectionId: string) => ReactNode
}

/** Asks a person to connect their drive, and shows what is on it once they have. */
export function DriveConnection({ drive, isBusy, children }: Props) {
  const { t } = useTranslation('common')
  const workspaceId = useWorkspaceId()
  const { state, service, account, connect, disconnect } = useConnection(drive)
  // Kept apart from the mutation's error: a refusal is a successful answer of false, not a
  // failure.
  const [hasRefused, setRefused] = useState(false)
  const name = driveNames[drive]
  const isGoogle = drive === 'google-drive'

  const begin = () =>
    connect.mutate(undefined, {
      // A later attempt that succeeds clears an earlier refusal. The account is reported for
      // Google Drive only, and nothing waits for it.
      onSuccess: (isConnected) => {
        setRefused(!isConnected)
        if (isConnected && isGoogle) void tellDriveAccount(workspaceId)
      },
    })
  // Nothing is disconnected unless the person confirms. The button that leads here is disabled
  // while `isBusy`, so a running import does not lose its connection this way.
  const end = async () => {
    const question = {
      title: t('drives.disconnectTitle', 'Disconnect {{service}}?', { service: name }),
      text: t('drives.disconnectText', 'Files that came over stay here.'),
      action: t('googleDrivePicker.disconnect', 'Disconnect'),
    }
    if (await askToConfirm(question)) disconnect.mutate()
  }

  // This check has to come first, since the branch below reads the missing settings and the return
  // address from `service`.
  if (state === 'loading' || !service) return <Skeleton size="panel" />
  if (state === 'not set up') {
    return (
      <EmptyState
        size="panel"
        icon={HardDrive}
        title={t('i18n.integrationNotConfigured', 'Integration Not Configured')}
        actions={
          <MissingSettings settings={service.missing_settings} returnAddress={service.return_address}>
            {isGoogle &&
              t(
                'googleDrivePicker.integrationRequiresConfig',
                'Google Drive integration requires configuration. Please add GOOGLE_DRIVE_CLIENT_ID and GOOGLE_DRIVE_CLIENT_SECRET secrets in your backend settings.',
              )}
          </MissingSettings>
        }
      />
    )
  }
  // Being connected is not enough: without an account there is no id to hand to `children`, and
  // the view falls through to the request to connect.
  if (state === 'connected' && account) {
    return (
      <>
        <p className="flex min-h-8 items-center gap-1 text-sm">
          <span className="text-muted-foreground">{t('i18n.connectedAs', 'Connected as')}</span>
          <span className="min-w-0 flex-1 truncate-name font-medium">
            {account.account_email ?? account.account_name}
          </span>
          <Button size="sm" variant="ghost" loading={disconnect.isPending} disabled={isBusy} onClick={() => end()}>
            {t('googleDrivePicker.disconnect', 'Disconnect')}
          </Button>
        </p>
        {children(account.id)}
      </>
    )
  }
  // An expired connection uses the same view as one that was never made; only the title and the
  // button differ, asking to reconnect.
  const isOver = state === 'expired'
  // An error of the latest attempt goes before an earlier refusal, which may still be remembered.
  // With neither, the usual description is shown. For example, refusing once and then hitting an
  // error shows the error.
  const reason = connect.isError
    ? failureText(connect.error)
    : hasRefused
      ? t('connection.refused', 'You did not agree at {{service}}, so nothing has changed.', { service: name })
      : undefined
  return (
    <EmptyState
      size="panel"
      icon={HardDrive}
      title={
        isOver
          ? t('drives.expired', 'The connection to {{service}} has ended', { service: name })
          : isGoogle
            ? t('i18n.connectGoogleDrive', 'Connect Google Drive')
            : t('drives.connect', 'Connect {{service}}', { service: name })
      }
      text={
        reason ??
        (isGoogle
          ? t('googleDrivePicker.connectDescription', 'Connect your Google Drive account to import files directly.')
          : t('drives.connectText', 'Connect your {{service}} account to import files directly.', { service: name }))
      }
      actions={
        <Button variant="primary" loading={connect.isPending} onClick={begin}>
          {connect.isPending
            ? t('googleDrivePicker.connecting', 'Connecting...')
            : isOver
              ? t('drives.reconnect', 'Reconnect')
              : isGoogle
                ? t('googleDrivePicker.connectButton', 'Connect Google Drive')
                : t('drives.connect', 'Connect {{service}}', { service: name })}
        </Button>
      }
    />
  )
}
