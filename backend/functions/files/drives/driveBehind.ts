/*
 * Picks the maker for a type of drive and gives it the connection. The record is keyed by
 * `DriveType`, so a new type without a maker does not compile.
 */
import type { Connection } from '~/backend/server/connections/connectionTo'
import type { DriveType } from '~/packages/core/drives/driveFile'
import type { Drive } from './drive'
import { dropbox } from './dropbox'
import { googleDrive } from './googleDrive'
import { oneDrive } from './oneDrive'

const drives: Record<DriveType, (connection: Connection) => Drive> = {
  'google-drive': googleDrive,
  dropbox,
  onedrive: oneDrive,
}
export const driveBehind = (type: DriveType, connection: Connection) => drives[type](connection)
