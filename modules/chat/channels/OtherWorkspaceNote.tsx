import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useStayIn } from './useStayIn'

/** Names the workspace of the chat while it is not that of the page, with the way back. */
export function OtherWorkspaceNote() {
  const { t } = useTranslation('chat')
  const { isDetached, chatWorkspaceId, workspaces, mainWorkspace, stayIn } = useStayIn()
  if (!isDetached || !mainWorkspace) return null
  return (
    <div className="mx-2 mb-2 rounded-md bg-amber-soft px-2.5 py-2 text-xs text-amber-text">
      <p className="font-medium">{workspaces.find(({ id }) => id === chatWorkspaceId)?.name}</p>
      <button type="button" onClick={() => stayIn(mainWorkspace.id)} className="underline">
        {t('backToWorkspace', 'Back to {{name}}', { name: mainWorkspace.name })}
      </button>
    </div>
  )
}
