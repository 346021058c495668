import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { reasonOf } from '~/shared/notices/reasonOf'
import { showToast } from '~/shared/ui/showToast'
import { driveFileToFile, type DriveClient } from './driveClients'

type Progress = { name: string; current: number; total: number }

/** Fetches chosen files one after the other. One that fails is named, and the others go on. */
export function useDriveDownloads() {
  const { t } = useTranslation('common')
  const [progress, setProgress] = useState<Progress>()
  const fetchFiles = async (client: DriveClient, chosen: { id: string; name: string }[]): Promise<File[]> => {
    const files: File[] = []
    for (const [index, { id, name }] of chosen.entries()) {
      setProgress({ name, current: index, total: chosen.length })
      try {
        // oxlint-disable-next-line no-await-in-loop -- the page holds few of them at a time
        files.push(driveFileToFile(await client.downloadFile(id)))
      } catch (error) {
        console.error(`Failed to import ${name}`, error)
        const title =
          client.type === 'google-drive'
            ? t('googleDrivePicker.importFailedNamed', 'Failed to import {{name}}', { name })
            : t('i18n.failedToImportFile', 'Failed to import {{name}}', { name })
        showToast({ kind: 'error', title, text: reasonOf(error) })
      }
    }
    setProgress(undefined)
    return files
  }
  return { progress, fetchFiles }
}
