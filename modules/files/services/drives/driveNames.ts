/*
 * Names each drive for display; the list of drives and the check `isDrive` are derived from the
 * same keys.
 */
import type { DriveType } from '~/packages/core/drives/driveFile'

export const driveNames: Record<DriveType, string> = {
  'google-drive': 'Google Drive',
  dropbox: 'Dropbox',
  onedrive: 'OneDrive',
}
export const driveTypes = Object.keys(driveNames) as DriveType[]
export const isDrive = (name: string | null): name is DriveType => driveTypes.some((type) => type === name)
