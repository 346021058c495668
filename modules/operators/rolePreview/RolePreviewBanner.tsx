import { promptPart } from '~/packages/core/boot/promptPart'
import { useRolePreview } from '~/packages/core/rights/rolePreview'

const PreviewBar = promptPart(() => import('./PreviewBar').then((file) => file.PreviewBar))

/** Says that the console is shown as another role sees it. */
export function RolePreviewBanner() {
  const { previewRole } = useRolePreview()
  return previewRole && <PreviewBar role={previewRole} />
}
