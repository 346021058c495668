import type { Translate } from '~/packages/core/translations'
import type { JsonObject } from '~/packages/db/jsonObject'

export type FolderEvent = {
  id: string
  action: string
  details: JsonObject
  created_at: string
  user_id: string | null
}

/** What happens to a folder and is told there. */
export const folderActions = [
  'folder_share',
  'folder_role_changed',
  'folder_access_revoked',
  'folder_rag_visibility_changed',
  'folder_created',
  'asset_uploaded',
  'asset_deleted',
]

/** What somebody did to a folder, as the end of a sentence that begins with their face. */
export function folderActivityText({ action, details }: Pick<FolderEvent, 'action' | 'details'>, t: Translate): string {
  const told = (name: string) => (typeof details[name] === 'string' ? details[name] : '')
  const [permission, principal] = [told('permission'), told('principal_type')]
  const name = told('name')
  switch (action) {
    case 'folder_share':
      if (principal === 'workspace')
        return t('kb:activity.everyone', 'Granted everyone in the workspace {{permission}} access', { permission })
      return principal === 'role'
        ? t('kb:activity.group', 'Added a group as {{permission}}', { permission })
        : t('kb:activity.member', 'Added a member as {{permission}}', { permission })
    case 'folder_role_changed':
      return t('kb:activity.role', 'Changed access level to {{permission}}', { permission })
    case 'folder_access_revoked':
      return principal === 'workspace'
        ? t('kb:activity.notEveryone', 'Removed workspace-wide access')
        : t('kb:activity.revoked', 'Removed access for a {{principal}}', { principal: principal || 'member' })
    case 'folder_rag_visibility_changed':
      return told('visibility') === 'workspace'
        ? t('kb:activity.visible', 'Made folder content available to everyone for AI search')
        : t('kb:activity.internal', 'Restricted folder content from workspace AI search')
    case 'folder_created':
      return t('kb:activity.created', 'Created the folder')
    case 'asset_uploaded':
      return t('kb:activity.uploaded', 'Uploaded {{name}}', { name: name || t('kb:activity.file', 'a file') })
    case 'asset_deleted':
      return t('kb:activity.deleted', 'Deleted {{name}}', { name: name || t('kb:activity.file', 'a file') })
    default:
      return action.replaceAll('_', ' ')
  }
}
