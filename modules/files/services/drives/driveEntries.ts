import { HardDrive } from 'lucide-react'
import type { DriveType } from '~/packages/core/drives/driveFile'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { driveNames, driveTypes } from './driveNames'

/** The drives in a menu that takes files in. */
export const driveEntries = (onChoose: (drive: DriveType) => void): MenuEntry[] =>
  driveTypes.map((drive) => ({ label: driveNames[drive], icon: HardDrive, onSelect: () => onChoose(drive) }))
