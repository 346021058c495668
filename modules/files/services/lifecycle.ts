import { text, type Text } from '~/packages/core/text'

export type LifecyclePermissions = {
  canDownload: boolean
  canShare: boolean
  isVisible: boolean
  showWarning: boolean
  warningMessage?: Text
  isLocked: boolean
}

const open: LifecyclePermissions = {
  canDownload: true,
  canShare: true,
  isVisible: true,
  showWarning: false,
  isLocked: false,
}

/** What the state of a file allows. Obsolete ones are seen by administrators; the row rules hold them to the same. */
export function getLifecyclePermissions(state: string | null | undefined, role: string | null): LifecyclePermissions {
  switch (state) {
    case 'draft':
      return { ...open, canShare: false }
    case 'outdated':
      return {
        ...open,
        canDownload: false,
        canShare: false,
        showWarning: true,
        warningMessage: text('files:outdated', 'This asset is outdated and no longer recommended for use.'),
      }
    case 'obsolete':
      return {
        canDownload: false,
        canShare: false,
        isVisible: role === 'owner' || role === 'admin',
        showWarning: true,
        warningMessage: text(
          'files:obsolete',
          'This asset is obsolete and locked. It is retained for historical purposes only.',
        ),
        isLocked: true,
      }
    case 'archived':
      return {
        ...open,
        canShare: false,
        showWarning: true,
        warningMessage: text('files:archived', 'This asset has been archived and may no longer be current.'),
      }
    case 'deleted':
      return { canDownload: false, canShare: false, isVisible: false, showWarning: false, isLocked: true }
    default:
      return open
  }
}
