import { promptPart } from '~/packages/core/boot/promptPart'
import { readVisit } from '~/packages/core/workspace/supportView'

const VisitBar = promptPart(() => import('./VisitBar').then((file) => file.VisitBar))

/** Says as whom support looks at the workspace, and for how long. */
export function SupportViewBanner() {
  const view = readVisit()
  return (
    view && (
      <VisitBar
        workspaceId={view.workspaceId}
        workspace={view.workspaceName}
        person={view.userName}
        role={view.simulatedRole}
      />
    )
  )
}
