/*
 * Shows a short explanation and a button that starts Google's file picker for one connection. The
 * hook `useGoogleDrivePicker` does the opening; this component turns its callbacks into
 * `onPicking`, `onChoose` or an error toast. Nothing is downloaded here: the parent gets
 * descriptions of the picked files and decides what follows.
 */
import { FileCheck } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import type { DriveClient } from './driveClients'
import { useGoogleDrivePicker, type PickedFile } from './useGoogleDrivePicker'

type Props = {
  client: DriveClient
  /** Google's dialog opens, or was left without a choice. */
  onPicking: (isPicking: boolean) => void
  onChoose: (files: PickedFile[]) => void
}

/** Leads to Google's own dialog, so that Zorvex sees the chosen files and no others. */
export function GooglePicking({ client, onPicking, onChoose }: Props) {
  const { t } = useTranslation('common')
  const { openPicker, isOpening } = useGoogleDrivePicker()
  const { connectionId } = client
  // A failure with the code `script` gets a fixed text and drops the message. Other codes share
  // one title and show the message below it, as the detail differs from case to case.
  const onError = (message: string, code: string) =>
    showToast({
      kind: 'error',
      title:
        code === 'script'
          ? t('googleDrivePicker.errors.script', 'Google could not be reached. Try again.')
          : t('googleDrivePicker.errors.access', 'Google Drive could not be opened'),
      text: code === 'script' ? undefined : message,
    })
  return (
    <div className="grid justify-items-center gap-4 py-6 text-center text-sm">
      <p className="max-w-sm text-muted-foreground">
        {t(
          'googleDrivePicker.pickerHelp',
          'Pick one or more files from Google Drive. Only the files you select are shared with the app.',
        )}
      </p>
      <Button
        variant="primary"
        icon={FileCheck}
        loading={isOpening}
        onClick={() =>
          void openPicker({
            connectionId,
            multiSelect: true,
            // The parent learns here that Google's dialog is up, and from `onCancel` that it went
            // away without a choice. A choice is reported through `onChoose` alone, so the parent
            // should not wait for `onPicking(false)` after it.
            onOpen: () => onPicking(true),
            onCancel: () => onPicking(false),
            onPicked: onChoose,
            onError,
          })
        }
      >
        {isOpening
          ? t('googleDrivePicker.opening', 'Opening…')
          : t('googleDrivePicker.selectFromDrive', 'Select from Google Drive')}
      </Button>
    </div>
  )
}
